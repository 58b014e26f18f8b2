/*
 * Runs a TimeService against a scripted server and a device uptime that stands still until a test
 * moves it. A test queues an answer, awaits a check or stirs the focus or the connection, and then
 * compares UtcNow with the expected time. Restart builds a new service over the same folder, so
 * what the old one has saved is all that passes between them, while device, network and server
 * live on in the fixture. An answer has to be queued before the step that asks for it.
 */
#include "packages/TimeService/TimeService.h"

#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"

namespace {
// The boot id tells whether two uptimes may be compared: they count from the same moment only
// within one boot.
struct SteppedUptime : IDeviceUptimeProvider {
    std::int64_t uptime = 1000;
    std::string bootId = "first";
    std::int64_t GetUptimeInSeconds() const override { return uptime; }
    std::string GetBootId() const override { return bootId; }
};

struct Clock : NetworkTest {
    static constexpr auto route = "GET /time/now/utc";
    static constexpr auto type = "application/vnd.vantrel.time.now-utc.v1+json";
    const DateTime serverTime = DateTime::FromText("2031-05-01T12:00:00Z");
    TemporaryFolder folder;
    std::shared_ptr<SteppedUptime> device = std::make_shared<SteppedUptime>();
    NetworkReachability network = NetworkReachability::ReachableViaLocalAreaNetwork;
    ConnectivityService connectivity{[this] { return network; }};
    Event<bool> focusChanged;
    // Declared last and so destroyed first, while the connectivity, the event and the folder that
    // it was given still exist.
    std::optional<TimeService> clock;

    Clock() { Restart(); }
    // Plays a new start of the game. The old service is destroyed before the new one is made, so
    // that two never work in the same folder at once.
    void Restart() {
        clock.reset();
        clock.emplace(TimeService::Surroundings{.connectivityService = &connectivity,
                                                .requestProvider = &*provider,
                                                .gameManagerGameCode = "qj",
                                                .baseDomain = server->domain,
                                                .fileSystem = UnencryptedFileSystem(folder.path),
                                                .encryptedFileSystem = EncryptedFileSystem(folder.path, "phrase"),
                                                .applicationFocusChanged = focusChanged,
                                                .deviceUptimeProvider = device});
    }
    void Answer(std::string body, HttpHeaders headers = {{"Content-Type", type}}) {
        server->Add({.route = route, .status = 200, .body = body, .headers = headers});
    }
    void AnswerTime() { Answer(R"({"data":{"time":"2031-05-01T12:00:00Z"}})"); }
    bool IsLocal() { return clock->Store()->TimeType == TimeType::Local; }
    // Positive when the clock is ahead of the given time, negative when it is behind.
    double SecondsFrom(DateTime time) { return std::chrono::duration<double>(clock->UtcNow() - time).count(); }
};
}

TEST_F(Clock, GoesByTheServerAndTheUptimeAcrossRestarts) {
    EXPECT_TRUE(IsLocal());
    EXPECT_NEAR(SecondsFrom(DateTime::UtcNow()), 0, 2);
    AnswerTime();
    Await(clock->CompleteInitialisation());
    EXPECT_EQ(clock->UtcNow(), serverTime);
    EXPECT_EQ(server->TakeCalls().back().Headers.at("X-Game-Code"), "qj");
    device->uptime += 90;
    EXPECT_EQ(clock->UtcNow(), serverTime + 90s);
    // The loss of focus comes before the restart, as a game is sent to the background before it
    // ends. The new service has no answer to go by and still stands at 12:01:30: the stored server
    // time and 90 s of uptime.
    focusChanged.Raise(false);
    Restart();
    EXPECT_FALSE(IsLocal());
    EXPECT_EQ(clock->UtcNow(), serverTime + 90s);
}

TEST_F(Clock, TellsOnceHowFarTheServerHasMovedIt) {
    int times = 0;
    clock->OnCorrected.Add(this, [&] { ++times; });
    // The first answer moves the clock from the device's time to 2031 and is announced. At the
    // second the clock stands at 12:01:00 and the answer says 12:00:00, which is too little to
    // announce.
    for (int i = 0; i < 2; ++i) {
        AnswerTime();
        Await(clock->CheckNetworkTimeAsync());
        device->uptime += 60;  // the second time the clock is a minute ahead, as ordinary ones are
    }
    EXPECT_EQ(times, 1);
    Restart();
    const std::int64_t expected = serverTime.ToEpochSeconds() - DateTime::UtcNow().ToEpochSeconds();
    // The correction was not taken before the restart, so it must have been stored. The tolerance
    // of 30 s allows for the run of the test but is less than the 60 s of the second answer, which
    // would show here if they were counted.
    EXPECT_NEAR(double(clock->TakeCorrection()), double(expected), 30);
    Restart();
    EXPECT_EQ(clock->TakeCorrection(), 0);

    // The device restarts by its own clock, which is years behind.  Only the server knows which of the two was right.
    for (const auto& [time, correction] : {std::pair(DateTime::UtcNow(), -double(expected)), {serverTime, 0.0}}) {
        AnswerTime();
        Await(clock->CheckNetworkTimeAsync());
        (void)clock->TakeCorrection();
        // Another boot id makes the stored uptime worthless, so the restarted service falls back
        // on the device's clock. It may not call that a correction yet.
        device->bootId += "+";
        Restart();
        EXPECT_EQ(clock->TakeCorrection(), 0);
        Answer(R"({"data":{"time":")" + time.ToText() + R"("}})");
        Await(clock->CheckNetworkTimeAsync());
        // Counted from the server's time before the reboot, not from the device's clock in
        // between. An answer with the device's time D after the server's S gives D - S, which is
        // the first correction negated, and an answer with S again gives 0.
        EXPECT_NEAR(double(clock->TakeCorrection()), correction, 200);
    }
}

TEST_F(Clock, NoticesAReboot) {
    struct Case {
        std::int64_t uptime;
        const char* bootId;
        bool isRebooted;
    } cases[] = {{2000, "first", false}, {5, "second", true}, {5000, "second", true}, {5, "", true}};
    // Each case begins at uptime 1000 in boot "first". At 5000 the uptime has grown as if nothing
    // had happened, so the boot id alone betrays the reboot. In the last case the uptime has
    // fallen from 1000 to 5.
    for (auto& [uptime, bootId, isRebooted] : cases) {
        *device = SteppedUptime();
        AnswerTime();
        Await(clock->CheckNetworkTimeAsync());
        device->uptime = uptime;
        device->bootId = bootId;
        Restart();
        EXPECT_EQ(IsLocal(), isRebooted) << uptime << bootId << testing::PrintToString(warnings);
    }
}

TEST_F(Clock, KeepsItsTimeWhenTheAnswerIsOfNoUse) {
    struct Case {
        const char *body, *type, *warning;
    } cases[] = {
        {R"({"data":{"time":"2031-05-01T12:00:00Z"}})", "application/json", "included Content-Type 'application/json'"},
        {R"({"data":{"time":null}})", type,
         "Data validation failed! Malformed data! Error: 'data: \"time\" is missing"},
        {R"({"dat)", type, "Deserialisation failed! Malformed data!"},
        {"null", type, "Deserialisation failed! Malformed data!"},
        {"", type, "Request failed with error: 200"},
    };
    // The names bound here hide the fixture's own type, which the table above still means.
    for (auto& [body, type, warning] : cases) {
        // Without this, warnings[0] below would be that of the first case.
        warnings.clear();
        Answer(body, {{"Content-Type", type}});
        Await(clock->CheckNetworkTimeAsync());
        EXPECT_TRUE(IsLocal()) << body;
        ASSERT_FALSE(warnings.empty()) << body;
        EXPECT_TRUE(warnings[0].contains(warning)) << warnings[0];
    }
    Answer(R"({"data":{"time":"2031-05-01T12:00:00Z"}})", {});  // a type that is not told is believed
    Await(clock->CheckNetworkTimeAsync());
    EXPECT_EQ(clock->UtcNow(), serverTime);
}

TEST_F(Clock, AsksAgainWhenTheConnectionOrTheFocusReturns) {
    network = NetworkReachability::NotReachable;
    connectivity.HandleUpdate(0);
    Await(clock->CompleteInitialisation());
    // Initialisation ends without a connection too, and sends nothing.
    EXPECT_TRUE(server->TakeCalls().empty());
    network = NetworkReachability::ReachableViaLocalAreaNetwork;
    server->Add({.route = route, .status = 500});
    // This update notices the connection and starts a request by itself. The check below joins it,
    // hence one call and not two.
    connectivity.HandleUpdate(0);
    Await(clock->CheckNetworkTimeAsync());  // waits for the one under way
    EXPECT_EQ(server->TakeCalls().size(), 1u);
    EXPECT_TRUE(IsLocal());
    AnswerTime();
    focusChanged.Raise(true);
    while (IsLocal()) Frame();
    // The frames after this give a needless request the time to reach the server. The one call
    // counted is that of the first return of focus, as TakeCalls had emptied the list before.
    focusChanged.Raise(true);
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_EQ(server->TakeCalls().size(), 1u);  // the server's time needs no more asking
}

TEST_F(Clock, IsPutForwardAndBackByTesters) {
    DateTime start = clock->UtcNow();
    clock->timeOffsetHandler.UptimeDebugOffset = 3600;
    clock->timeOffsetHandler.TimeMultiplierFactor = 2;
    // 100 frames of 0.125 s are 12.5 s, and twice that is 25 s. The device's uptime stands still,
    // so the whole advance comes from these frames. 0.125 is exact in binary, so no rounding blurs
    // the sum.
    for (int i = 0; i < 100; ++i) clock->HandleUpdate(0.125f);
    EXPECT_EQ(clock->UtcNow(), start + 1h + 24s);  // the 25th second is not over
    clock->Store()->SaveOffsets = true;
    focusChanged.Raise(false);
    Restart();
    EXPECT_EQ(clock->UtcNow(), start + 1h + 24s);
    clock->Store()->SaveOffsets = false;
    // The offsets are written or dropped when the focus is lost, by the flag as it is then, so the
    // flag has to be set before.
    focusChanged.Raise(false);
    Restart();
    EXPECT_EQ(clock->UtcNow(), start);

    clock->timeOffsetHandler.UptimeDebugOffset = -7200;  // before the moment from which it counts
    clock->Store()->SaveOffsets = true;
    focusChanged.Raise(false);
    Restart();
    EXPECT_EQ(clock->UtcNow(), start - 2h);
    EXPECT_EQ(clock->UtcNowWithoutOffsets(), start) << "which the server's sessions go by";
}

TEST(DeviceUptime, GrowsAndKnowsTheBoot) {
    DeviceUptimeProvider device;
    EXPECT_GT(device.GetUptimeInSeconds(), 0);
    // The length of a UUID as text: 32 hexadecimal digits and 4 hyphens.
    EXPECT_EQ(device.GetBootId().size(), 36u);
    EXPECT_EQ(device.GetBootId(), DeviceUptimeProvider().GetBootId());
}
