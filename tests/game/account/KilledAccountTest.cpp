// The game killed on its way from one account to the next, and started anew.
#include "Phone.h"
#include "game/ChildGame.h"

namespace {
// The roads of an account, as the process that is killed goes them.
struct Road {
    const char* name;
    // Sets the range of the random kill: with 7, the game dies around the first to seventh such
    // call.
    int calls;  // those that change something on the server, roughly
    std::function<void(Phone&)> go;
};
// "anna" already belongs to the first player, so signing in with her from the second device brings
// up the choice between two saves. "berta" is unknown to the server and is simply linked.
const Road roads[] = {
    {"link", 3, [](Phone& phone) { phone.SignIn("berta"); }},
    {"keep", 7,
     [](Phone& phone) {
         phone.SignIn("anna");
         phone.Confirm("KeepSaveButton");
     }},
    {"take", 7,
     [](Phone& phone) {
         phone.SignIn("anna");
         phone.Confirm("TakeSaveButton");
     }},
    {"reconnect", 2,
     [](Phone& phone) {
         phone.Reach(3);
         SocialFlow::Current()->TryReconnectToGM();
     }},
};

void CopyFolder(const std::string& from, const std::string& to) {
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

}

// Runs only as the child of the next test. It says "ready", waits for a word, goes the road named
// in its order and says "arrived". Then it pauses, so that its end comes from the kill and not
// from an orderly exit.
TEST(ChangeOfAccount, DISABLED_GoesOnUntilTheAccountIsKilled) {
    const Json order = ChildGame::Order();
    NetworkSettings network;
    FromJson(order["network"], network);
    Phone phone(order["device"].get<std::string>(), network);
    ChildGame::Parent().Say("ready");
    ChildGame::Parent().Hear();
    std::ranges::find(roads, order["road"].get<std::string>(), &Road::name)->go(phone);
    phone.Wait(5);
    ChildGame::Parent().Say("arrived");
    pause();
}

// KILLS=50 searches longer; each kill takes some seconds.
TEST(ChangeOfAccount, KilledAtAnyCallTheNextStartIsWhollyOnePlayerAndCanGoOn) {
    TemporaryFolder world, first, second;
    std::string firstId, secondId;
    {
        TestServer server(world.path);
        // The levels 9 and 3 differ so that the level alone tells whose save a device holds.
        for (auto [device, id, level] : {std::tuple(&first, &firstId, 9), {&second, &secondId, 3}}) {
            Phone phone(*device, server);
            *id = Phone::Id();
            phone.Reach(level);
            if (device == &first) phone.SignIn("anna"), phone.Touch("SignInSuccessButton");
            phone.Wait(1);
            // The server's folder is copied for every kill, so the save must have reached it
            // before this phone and server go.
            phone.Until("the upload", [&] { return Made<PlayerStateController>().IsAvailable(); });
        }
    }
    std::mt19937 random(std::random_device{}());
    const int kills = std::atoi(std::getenv("KILLS") ?: "4");
    for (int i = 0; i < kills; ++i) {
        const Road& road = roads[i % std::size(roads)];
        // For "keep", a random 9 gives 1 + 9 % 7 = 3: the game is killed soon after its third call
        // that is not a GET.
        int callsLeft = 1 + int(random() % road.calls);
        SCOPED_TRACE(fmt::format("{} at call {}", road.name, callsLeft));
        TemporaryFolder run;
        // Each kill works on fresh copies of server and device, so no round inherits what an
        // earlier one left.
        CopyFolder(world.path, run.path + "/world");
        CopyFolder(second.path, run.path + "/device");
        TestServer server(run.path + "/world");
        const bool isOffline = std::string(road.name) == "reconnect";
        // Keeps the child from getting a session while it starts, so that there is something to
        // reconnect.
        if (isOffline) server.Add({.route = "PUT /session", .times = 99, .status = 503});

        {
            ChildGame game(
                "UntilTheAccountIsKilled",
                {{"road", road.name}, {"device", run.path + "/device"}, {"network", ToJson(server.settings)}});
            ASSERT_TRUE(game.Hear());
            // Order matters here: the child has started, the server recovers, the calls of the
            // start-up are thrown away, and only then does the road begin. So callsLeft counts the
            // road alone.
            server.With([](World& world) { world.troubles.clear(); });
            server.TakeCalls();
            game.Say("go");
            // Also ends when the child speaks or dies, since a road may make fewer calls than were
            // drawn.
            while (callsLeft > 0 && !game.HasNews()) {
                for (const Call& call : server.TakeCalls()) callsLeft -= call.Method != "GET";
                std::this_thread::sleep_for(200us);
            }
            // Up to 30 ms more let the kill fall before, during or after the game's handling of
            // the answer. The end of the block then kills the child and waits for it, before the
            // next phone opens its folder.
            std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        }

        Phone next(run.path + "/device", server.settings);
        const bool isOther = Phone::Id() == firstId;
        // Only "take" may turn the device into the first player; every other road must leave it
        // the second.
        EXPECT_TRUE(Phone::Id() == secondId || (isOther && std::string(road.name) == "take")) << Phone::Id();
        // Id and level must belong together: 9 with the first id, 3 with the second. A mixture
        // would be half of each player.
        EXPECT_EQ(Phone::Level(), isOther ? 9 : 3);
        if (!SocialFlow::Current()->IsFacebookLinked()) {
            next.SignIn(road.name == std::string("link") ? "berta" : "anna");
            next.Until("an answer", [] {
                return ObjectIdentifier::Find("SignInSuccessButton") || ObjectIdentifier::Find("KeepSaveButton");
            });
            // If the account belongs to the other save, the device keeps its own, so the level
            // checked below must not change.
            if (ObjectIdentifier::Find("KeepSaveButton")) next.Confirm("KeepSaveButton");
            next.Touch("SignInSuccessButton");
        }
        EXPECT_TRUE(SocialFlow::Current()->IsFacebookLinked());
        EXPECT_EQ(Phone::Level(), isOther ? 9 : 3);
        next.logged.Take();
    }
}
