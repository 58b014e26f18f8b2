// Players who start the game so many times a day, and play three levels each time, of which they lose the second.  It
// lists what home opens by itself on each visit, and counts it.  It runs on request:
// BREVLIN_DAYS=28 build/play/weeks --gtest_filter='*OrdinaryStarts*'
// With BREVLIN_LEVEL=45, they begin at that level.
#include "UnaskedPopups.h"
#include "engine/Screen.h"
#include "game/HastyPlayer.h"
#include "game/OnlineSession.h"

namespace {
struct OrdinaryStarts : testing::TestWithParam<int> {
    TemporaryFolder folder;
    TestServer server;
    SteppedClock clock;
    int level = std::getenv("BREVLIN_LEVEL") ? std::atoi(std::getenv("BREVLIN_LEVEL")) : 1;

    // What has opened by itself on each visit home until the play button could be pressed and nothing more came.
    std::vector<std::vector<std::string>> Start(const std::vector<LevelOutcome>& levels) {
        const LoggedLines logged;
        alarm(300);  // each start may last as long as a test
        server.AdvanceClock(clock.start + clock.skipped - server.With([](World& world) { return world.Now(); }));
        Bot bot({.player = folder.path + "/player", .network = server.settings, .clock = &clock}, false);
        bot.DownloadOnlyWhatIsNeeded();
        bot.game.Start();
        HastyPlayer hands(bot);
        UnaskedPopups popups;
        StayAtHome(bot, hands, popups);
        Player& player = *Project().Player;
        if (player.ReachedLevel() < level) player.SetLevelToPlay(level);
        for (LevelOutcome outcome : levels) {
            EXPECT_TRUE(hands.EnterLevel() && hands.EndLevel(outcome));
            StayAtHome(bot, hands, popups);
        }
        level = player.ReachedLevel();
        player.RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        bot.game.engine.Quit();
        bot.Step();
        return popups.Visits();
    }
    static void StayAtHome(Bot& bot, HastyPlayer& hands, UnaskedPopups& popups) {
        if (!hands.RestAtHome([&] { popups.Follow(); }))
            throw std::runtime_error("home never rests:\n" + Describe(bot.game.engine.Root()));
    }
};
}

TEST_P(OrdinaryStarts, RarelyOpenThreePopupsInARow) {
    using enum LevelOutcome;
    const char* days = std::getenv("BREVLIN_DAYS");
    if (!days) GTEST_SKIP();
    const int startsADay = GetParam();
    const std::vector<LevelOutcome> levels = {Won, Lost, Won};
    std::map<std::size_t, int> visitsWith;  // by the number of popups
    for (int start = 0; start < startsADay * std::stoi(days); ++start) {
        const int begins = level;
        const auto visits = Start(levels);
        for (std::size_t visit = 0; visit < visits.size(); ++visit) {
            const std::vector<std::string>& opened = visits[visit];
            const char* moment = visit == 0 ? "start" : levels[visit - 1] == Lost ? "after a loss" : "after a win";
            fmt::print("day {}, from level {}, {}: {} {}\n", start / startsADay + 1, begins, moment, opened.size(),
                       fmt::join(opened, ", "));
            ++visitsWith[opened.size()];
        }
        std::fflush(stdout);
        clock.skipped += 24h / startsADay;
    }
    int all = 0, withMany = 0;
    for (const auto& [popups, count] : visitsWith) {
        fmt::print("{} popups: {} times\n", popups, count);
        all += count;
        if (popups > 2) withMany += count;
    }
    EXPECT_LE(withMany * 10, all);
}
INSTANTIATE_TEST_SUITE_P(StartsADay, OrdinaryStarts, testing::Values(1, 2, 5));
