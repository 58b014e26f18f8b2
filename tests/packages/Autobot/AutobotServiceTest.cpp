/*
 * Drives an AutobotService frame by frame through a small game made of lambdas, then compares the
 * levels played and the lines logged with what the settings ask for. The service calls the
 * lambdas, these change the fixture's level, flags and steps, and the play action reports back
 * through OnGameplayEnded. The fixture catches the log in a string as long as it lives. The last
 * test does without a game and feeds the reporter by hand.
 */
#include "packages/Autobot/AutobotService.h"

#include <gtest/gtest.h>

namespace {
using enum AutobotGameplayMode;

// A game in which one action wins a level, and which writes down what the bot does to it.
struct AutobotInAGame : testing::Test {
    AutobotInAGame() {
        // Writes down the level before moving on to the next, as a win would. To repeat a level
        // the service therefore has to set it again. The flag falls before OnGameplayEnded, so the
        // service never hears of an end while the game still claims to be in a level.
        auto play = [this] {
            steps += fmt::format("{} ", level++);
            isInLevel = false;
            service.OnGameplayEnded();
        };
        service.AddClientActionMap({
            .id = "Game",
            .modeToActionMap = {{Skip, play}, {Balancing, play}},
            .setLevel = [this](int number) { level = number; },
            .tryProgressToGameplay = [this] { isInLevel = true; },
            .tryResolvebootflow = [this] { steps += "boot "; },
            .getCurrentLevel = [this] { return level; },
            .inGameplay = [this] { return isInLevel; },
            .inBootflow = [this] { return isBooting; },
            .captureLevelAttempt = [this] { return attempt; },
            .canUpdateLevels = true,
        });
        // The tests parse the log as JSON, so no other line may get into it.
        settings.shouldLog = false;
    }
    // The sink holds this, so the former one must be back before the members go.
    ~AutobotInAGame() override { SetLogSink(sinkBefore); }

    // Lets ten seconds pass in frames of 0.1 s. The fixed count also ends a run that would never
    // stop by itself. The steps are emptied for the next run.
    std::string Play(AutobotGameplayMode mode, int first, int last, int iterations) {
        settings.mode = mode;
        settings.iterationStartLevel = first;
        settings.iterationEndLevel = last;
        settings.setIterations = iterations;
        service.Start();
        for (int frame = 0; frame < 100; ++frame) service.HandleUpdate(0.1f);
        return std::exchange(steps, "");
    }

    AutobotService service{[] { return 10; }};
    // Refers into service, which must stay declared above it.
    AutoBotSettings& settings = service.Settings();
    // Outside the ranges played below, so a first step of "2" shows that the service has set the
    // level.
    int level = 9;
    bool isInLevel = false, isBooting = false;
    std::optional<AutobotLevelAttempt> attempt = AutobotLevelAttempt{2, 11, 4, true, 3500, "Levels/Soup", 3};
    std::string steps, logged;
    LogSink sinkBefore = SetLogSink([this](LogLevel, const std::string& line) { logged += line; });
};
}

TEST_F(AutobotInAGame, PlaysTheRangeAndStops) {
    struct Case {
        AutobotGameplayMode mode;
        int first, last, iterations;
        std::string levels;
        std::size_t attempts;
    };
    // Balancing plays a level as often as iterations says before it goes on, and 0 counts as once.
    // Skip goes through the whole range and then repeats it iterations more times, so 1 gives two
    // rounds; it reports no attempts.
    for (const Case& each : std::vector<Case>{{Balancing, 2, 3, 3, "2 2 2 3 3 3 ", 6},
                                              {Balancing, 2, 3, 0, "2 3 ", 2},
                                              {Skip, 3, 5, 1, "3 4 5 3 4 5 ", 0},
                                              {Skip, 4, 4, 0, "4 ", 0}}) {
        logged.clear();
        EXPECT_EQ(Play(each.mode, each.first, each.last, each.iterations), each.levels);
        EXPECT_FALSE(service.Enabled() || isInLevel) << each.levels;
        // An empty log is no JSON and counts as 0. Otherwise one array holds the whole run, such
        // as 2 levels times 3 attempts = 6.
        EXPECT_EQ(logged.empty() ? 0 : ParseJson(logged).size(), each.attempts) << each.levels;
    }
}

TEST_F(AutobotInAGame, ActsAfterEachPauseAndBootsFirst) {
    isBooting = isInLevel = true;
    settings.delayInSecondsBetweenActions = 0.5f;
    // Before Start a frame must not count towards the first pause, or a third "boot" would fit in
    // below.
    service.HandleUpdate(1);
    service.Start();
    // The pause of 0.5 s is over in the third frame of 0.2 s and then starts from zero, so eight
    // frames hold two actions. The flag for being in a level is set too, yet booting goes first.
    for (int frame = 0; frame < 8; ++frame) service.HandleUpdate(0.2f);
    EXPECT_EQ(steps, "boot boot ");
}

TEST_F(AutobotInAGame, DoesNothingInAModeWithoutAnAction) { EXPECT_EQ(Play(MonteCarlo, 1, 2, 1), ""); }

TEST_F(AutobotInAGame, ReportsEachAttemptOrSaysThatThereIsNone) {
    Play(Balancing, 2, 2, 1);
    EXPECT_EQ(
        ParseJson(std::exchange(logged, "")).dump(),
        R"([{"levelID":2,"movesUsed":11,"movesRemaining":4,"passed":true,"score":3500,"filename":"Levels/Soup"}])");
    // Without an attempt to capture, the levels are still played, and only the report is missing.
    attempt.reset();
    EXPECT_EQ(Play(Balancing, 2, 2, 2), "2 2 ");
    EXPECT_EQ(logged, "[AutobotBalanceReporter No Reports to flush]");
}

TEST(AutobotBalanceReporter, SumsUpTheWinsOfEachLevel) {
    AutobotBalanceReporter reporter;
    reporter.AddReport({.levelID = 1, .movesRemaining = 4, .passed = true, .filename = "Levels/Soup", .stars = 3});
    reporter.AddReport({.levelID = 1, .movesRemaining = 1, .passed = true, .filename = "Levels/Soup", .stars = 2});
    reporter.AddReport({.levelID = 1, .movesRemaining = 7, .passed = false, .filename = "Levels/Soup", .stars = 3});
    reporter.AddReport({.levelID = 2, .passed = false, .filename = "Levels/Jam", .stars = 1});
    // Two wins of three make 67 %. Moves and stars are averaged over the wins alone, (4 + 1) / 2 =
    // 2.5, so the 7 moves of the lost attempt do not show. One of the two wins has 3 stars, hence
    // 50. Level 2 has no win and gets zeros instead of a division by zero.
    EXPECT_EQ(reporter.Table(), "level name                 attempts  won %  moves left  stars  3 stars %\n"
                                "    1 Soup                        3     67         2.5    2.5         50\n"
                                "    2 Jam                         1      0         0.0    0.0          0\n");
}
