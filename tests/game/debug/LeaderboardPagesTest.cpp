#include "DebugBench.h"
#include "packages/gamemanager/GameManagerService.h"
#include "server/TestServer.h"

#include <thread>

namespace {
struct ServerOfLeaderboardPages {
    TestServer server;
};
struct LeaderboardPages : ServerOfLeaderboardPages, DebugBench {
    LeaderboardPages() : DebugBench({.network = server.settings}) {
        WaitReally([login = ServiceManager::Get<GameManagerService>()->Connect()] { return login.IsEnded(); });
    }
    void WaitReally(std::function<bool()> condition) {
        for (int frames = 0; !condition() && frames < 10000; ++frames, Step()) std::this_thread::sleep_for(1ms);
    }
    bool ComesToShow(const std::string& text) {
        WaitReally([&] { return Texts().contains(text); });
        return Texts().contains(text);
    }
};
}

TEST_F(LeaderboardPages, SendScoresAndFetchAnyBoard) {
    OpenPage("Scores");
    Type("Score, such as game_level", "game_level");
    Type("Its value", "77");
    Click("Add to those to send");
    Click("Send");
    EXPECT_TRUE(ComesToShow("Last scores sent:\ngame_level - 77\n"));

    OpenPage("Leaderboards");
    Click("Players of the world");
    EXPECT_TRUE(ComesToShow("\n1 - ? - 77  <\n")) << Texts();
    Type("Address", "https://api.brevlin.test/nowhere");
    Click("Its players");
    EXPECT_TRUE(ComesToShow("Failed: 404"));
    Click("Join");
    EXPECT_TRUE(ComesToShow("Success"));
    Click("The own group");
    EXPECT_TRUE(ComesToShow("/player-scores/leaderboards/group-"));

    OpenPage("Scores");
    EXPECT_TRUE(ComesToShow("game_level - Season of players"));
    Click("Empty the caches");
    EXPECT_FALSE(Texts().contains("Season of players"));
    EXPECT_TRUE(ComesToShow("Last scores sent:\nRanks:\n"));
}
