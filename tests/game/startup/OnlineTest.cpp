// The start-up against the local game server, over real sockets.
#include "game/RunningGame.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/time/TimeUtils.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

#include <thread>

namespace {
// One run of the game, from its launcher.
struct Session : GameSurroundings, Bot {
    Session(const std::string& folder, const NetworkSettings& network)
        : Bot({.player = folder + "/player", .network = network}, false) {
        game.Start();
    }
    void StepUntil(std::function<bool()> condition) {
        for (; !condition(); Step()) std::this_thread::sleep_for(1ms);
    }
    std::vector<ResponseType> Connect() {
        std::vector<ResponseType> announced;
        StepUntil([] { return bool(Project().DeferredConnector); });
        Project().DeferredConnector->OnDeferredConnectionCompleted.Add(
            this, [&announced](ResponseType response) { announced.push_back(response); });
        StepUntil([&] { return !announced.empty(); });
        EXPECT_TRUE(ComesTo("MainMenuScene"));
        Wait(0.5f);
        return announced;
    }
    static std::string Id() { return ServiceManager::Get<GameManagerService>()->Id(); }
};
}

TEST(Online, IsTheSamePlayerAfterGameAndServerHaveRestarted) {
    TemporaryFolder device, world;
    std::string id;
    for (int run = 0; run < 2; ++run) {
        TestServer server(world.path);
        server.AdvanceClock(48h);
        Session session(device.path, server.settings);
        session.Wait(0.1f);
        EXPECT_EQ(session.Find("idButton")->IsActive(), run == 1);
        EXPECT_TRUE(session.TextOf("idButtonText").starts_with(id));
        EXPECT_EQ(session.Connect(), std::vector{ResponseType::Success});
        EXPECT_GT(TimeUtils::GetUtcNow(), TimeUtils::DateTimeToUnixTimestamp(DateTime::UtcNow() + 47h));
        if (run == 0) id = session.Id();
        EXPECT_NE(id, "");
        EXPECT_EQ(session.Id(), id);
        EXPECT_EQ(session.logged.Take(), "");
    }
}

TEST(Online, AServerInTroubleGivesAnOfflineGameAndNoErrorScreen) {
    for (const Trouble& trouble : {Trouble{.times = 99, .gone = true}, Trouble{.times = 99, .status = 503},
                                   Trouble{.times = 99, .status = 200, .body = "<html>"},
                                   Trouble{.times = 99, .status = 200, .body = R"({"data": 5})"}}) {
        TemporaryFolder device;
        TestServer server;
        server.Add(trouble);
        Session session(device.path, server.settings);
        EXPECT_EQ(session.Connect(), std::vector{ResponseType::Offline}) << ToJson(trouble);
        EXPECT_FALSE(session.logged.Take().contains("Error Code Exception")) << ToJson(trouble);
        EXPECT_EQ(LocalSaveData::CachedGmId.Get(), "");
    }
}

TEST(Online, AGameThatEndsDuringItsLoginKeepsThePlayerThatWasStored) {
    TemporaryFolder device;
    TestServer server;
    std::string id;
    server.Add({.route = "POST /players", .seconds = 60});
    server.Add({.route = "GET /players", .seconds = 60});
    {
        Session waitingForLogin(device.path, server.settings);
        waitingForLogin.StepUntil([&] {
            return std::ranges::any_of(server.TakeCalls(), [](auto& call) { return call.Path() == "/players/login"; });
        });
        EXPECT_TRUE(waitingForLogin.ComesTo("MainMenuScene"));
    }
    {
        Session waitingForPlayer(device.path, server.settings);
        waitingForPlayer.StepUntil([&] {
            return std::ranges::any_of(server.TakeCalls(),
                                       [](auto& call) { return call.Path().starts_with("/players/player-"); });
        });
        id = waitingForPlayer.Id();
    }
    Session session(device.path, server.settings);
    EXPECT_EQ(session.Connect(), std::vector{ResponseType::Success});
    EXPECT_EQ(session.Id(), id);
}
