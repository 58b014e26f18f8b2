/*
 * Checks that a main thread without heartbeats is reported as a hang, by the monitor itself and by
 * the two services that use it. With manual ticking the tests let time pass through Stall; with
 * automatic ticking a thread of the monitor watches a main thread that is really blocked. The
 * supervisor's reports end in a crash logging provider that counts them, the watchdog's in the
 * log.
 */
#include "packages/ANRSupervisor/ANRSupervisorService.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/RemoteSettingsService/ReadModel.h"

#include <gtest/gtest.h>

namespace {
struct TrackedHangs : ICrashLoggingProvider {
    std::string GetName() const override { return ""; }
    void SetUserId(const std::string&) override {}
    void SetCustomMetadataItem(const std::string&, const std::string&) override {}
    void TrackError(const std::string&, const ErrorReportProperties&, const ErrorReportAttachments& files) override {
        // Stored before the count goes up. The report can come from the monitor's thread while the
        // main thread polls the atomic count, so whoever sees the new count also sees the files.
        attachments = files;
        ++count;
    }
    ErrorReportAttachments attachments;
    std::atomic<int> count = 0;
};

struct Supervised {
    explicit Supervised(HangMonitor::Ticking ticking) : monitor(ticking) {}
    // Owned by crashLogging, which takes it over in the next line; this pointer is only for
    // looking at it. The members are built in this order and destroyed in reverse, so the
    // supervisor goes before the monitor and the stats that it refers to.
    TrackedHangs* hangs = new TrackedHangs;
    CrashLoggingService crashLogging{std::unique_ptr<ICrashLoggingProvider>(hangs)};
    HangMonitor monitor;
    ANRAppStats stats = {"p1", 2.5f, "Home"};
    ANRSupervisorService supervisor{monitor, crashLogging, [this] { return stats; }, 3, 4};
};

struct HangChecks : testing::Test, Supervised {
    HangChecks() : Supervised(HangMonitor::Ticking::Manual) {}
};

// Must keep a stack frame of its own, because the test looks for its name in the reported stack.
[[gnu::noinline]] void BlockUntilReported(const TrackedHangs& hangs) {
    while (hangs.count == 0) std::this_thread::sleep_for(1ms);
}
}

TEST(HangMonitor, ReportsEachHangOnceAndNeitherSlowFramesNorAMinimisedWindow) {
    // A letter for each second: b has heartbeats, . has none, m is minimised.
    const std::pair<std::string, int> cases[] = {
        {"b..b..b..b..b..b..b", 0}, {"b.......", 1},       {"b..............................", 1},
        {"b.......b.......", 2},    {"bmmmmmmmmmmmmb", 0}, {"bmmm.......", 1}};
    for (const auto& [seconds, expected] : cases) {
        HangMonitor monitor(HangMonitor::Ticking::Manual);
        int hangs = 0;
        monitor.Start(&hangs, {.timeout = 3s, .interval = 4s, .onHang = [&] { ++hangs; }});
        for (char second : seconds) {
            monitor.SetPaused(second == 'm');
            if (second == 'b') monitor.Beat();
            monitor.Stall(1s);
        }
        EXPECT_EQ(hangs, expected) << seconds;
    }
}

TEST(HangMonitor, ItsThreadReportsWhereTheMainThreadIsBlocked) {
    Supervised game(HangMonitor::Ticking::Automatic);
    game.supervisor.OnRemoteSettingsUpdated(ReadModel<ANRSupervisorOTASettings>({{"isEnabled", true}}));
    game.supervisor.SetTimeCheckSeconds(1);
    game.stats.currentSceneName = "a \"quoted\" scene";
    // One update, and then the main thread blocks until the monitor's thread reports it.
    game.supervisor.HandleUpdate(0);
    BlockUntilReported(*game.hangs);

    const auto& files = game.hangs->attachments;
    ASSERT_EQ(files.size(), 2u);
    // Compared as parsed JSON, so spacing and the order of keys do not matter. The quotes in the
    // scene's name show that it is escaped.
    EXPECT_EQ(ParseJson(files[0].Content),
              ParseJson(R"({"gameManagerService.Id": "p1", "Length_of_Current_Session": 2.5,
                                                         "Current_Scene": "a \"quoted\" scene"})"));
    EXPECT_TRUE(files[1].Content.contains("BlockUntilReported")) << files[1].Content;
}

TEST_F(HangChecks, TheSupervisorNeedsBothItsSettingAndTheTestersSwitch) {
    // Takes the count and sets it back to 0, so each call judges its own ten seconds, in which
    // exactly one report must come.
    auto reportsAHang = [&] {
        monitor.Stall(10s);
        return hangs->count.exchange(0) == 1;
    };
    EXPECT_FALSE(reportsAHang());
    supervisor.SetTimeCheckSeconds(9);
    supervisor.OnRemoteSettingsUpdated(ReadModel<ANRSupervisorOTASettings>({{"isEnabled", true}}));
    // Zero does not mean no timeout: it brings back the 3 seconds given to the constructor in
    // place of the 9.
    supervisor.SetTimeCheckSeconds(0);
    EXPECT_EQ(supervisor.TimeoutCheckSeconds(), 3);
    supervisor.SetUserEnabled(false);
    EXPECT_FALSE(reportsAHang());
    supervisor.SetUserEnabled(true);
    EXPECT_TRUE(reportsAHang());
}

TEST_F(HangChecks, TheWatchdogLogsAnExceptionWhileItsSettingIsOn) {
    std::vector<std::string> exceptions;
    LogSink before = SetLogSink([&](LogLevel level, const std::string& text) {
        if (level == LogLevel::Fatal) exceptions.push_back(text);
    });
    AnrWatchdogService watchdog(monitor);
    // Only the middle round may log, so one exception in all shows that the setting works in both
    // directions. The beat gives each round a fresh start.
    for (bool isEnabled : {false, true, false}) {
        watchdog.OnRemoteSettingsUpdated(ReadModel<AnrWatchdogSettings>({{"Enabled", isEnabled}}));
        monitor.Beat();
        monitor.Stall(6s);
    }
    SetLogSink(before);
    EXPECT_EQ(exceptions, std::vector<std::string>{"KavonAnrListener: App Not Responding"});
}
