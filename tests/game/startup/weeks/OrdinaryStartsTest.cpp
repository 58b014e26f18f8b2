// The first visit of each day, by players who have known the game for a while.  It takes minutes, and runs on request:
// BREVLIN_DAYS=14 build/play/weeks --gtest_filter='*OrdinaryStarts*'
#include "UnaskedPopups.h"
#include "game/OnlineSession.h"

namespace {
struct OrdinaryStarts : testing::TestWithParam<int> {
    TemporaryFolder folder;
    TestServer server;
    SteppedClock clock;

    // What has opened by itself until the play button could be pressed and nothing more came.
    std::vector<std::string> Start(int level) {
        const LoggedLines logged;
        server.AdvanceClock(clock.start + clock.skipped - server.With([](World& world) { return world.Now(); }));
        Bot bot({.player = folder.path + "/player", .network = server.settings, .clock = &clock}, false);
        bot.DownloadOnlyWhatIsNeeded();
        bot.game.Start();
        UnaskedPopups popups;
        float quietSince = bot.time;
        while (bot.time < quietSince + 8) {
            bot.Step();
            popups.Follow();
            if (popups.Visits().empty()) quietSince = bot.time;
            Ref<PopupManager> manager = CurrentScene().PopupManager;
            if (!manager || !manager->CurrentPopup()) continue;
            manager->CurrentPopup()->Close(/*instant=*/true);
            quietSince = bot.time;
        }
        Player& player = *Project().Player;
        if (player.ReachedLevel() < level) player.SetLevelToPlay(level);
        player.RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        return popups.Visits().at(0);
    }
};
bool IsOffer(const std::string& popup) {
    return std::ranges::any_of(std::vector{"Sale", "Bundle", "Offer", "Purchase"},
                               [&](const char* word) { return popup.contains(word); });
}
}

TEST_P(OrdinaryStarts, OpenOneOfferAndTwoPopupsAtMost) {
    const char* days = std::getenv("BREVLIN_DAYS");
    if (!days) GTEST_SKIP();
    for (int day = 0; day < std::stoi(days); ++day) {
        const std::vector<std::string> opened = Start(GetParam());
        const std::string list = fmt::format("level {}, day {}: {}", GetParam(), day, fmt::join(opened, ", "));
        fmt::print("{}\n", list);
        if (day > 1) {  // first the player is new, and then so is much of what that level has
            EXPECT_LE(opened.size(), 2u) << list;
            EXPECT_LE(std::ranges::count_if(opened, IsOffer), 1) << list;
        }
        clock.skipped += 24h;
    }
}
INSTANTIATE_TEST_SUITE_P(Levels, OrdinaryStarts, testing::Values(20, 45, 80));
