// Every level is played by somebody who does not wait for the board.
#include "PlayedLevel.h"
#include "game/match/AutoPlayController.h"
#include "game/match/LevelLibrary.h"

#include <gtest/gtest.h>

namespace {
// Up to twelve taps, about one in five on a random cell and the others chosen by the auto player.
// Between them lie 1 to 12 steps of 0.05 s, so a tap can meet a board in motion; only after the
// last one is the board waited for, which leaves the caller a board at rest.
void PlayHastily(PlayedLevel& level, RandomNumberProvider& random) {
    MatchGameController& controller = level.controller;
    const GridLayout& layout = controller.level.resolver->Layout;
    auto& boosts = controller.level.resolver->content->inGameBoosts.boostData;
    for (int tap = 0; tap < 12 && !controller.IsOver(); ++tap) {
        if (random.Next(15) == 0)
            controller.selectedInGameBoost = boosts[random.Next((int)boosts.size())].inGameBoostID;
        if (random.Next(5) == 0)
            controller.OnTapped({random.Next(layout.Width), random.Next(layout.Height)});
        else
            AutoPlayController(controller).PerformMove();
        for (int steps = 1 + random.Next(12); steps > 0; --steps) level.Step(1 / 20.0f);
        controller.CheckLevelEnd();
    }
    level.Settle();
    controller.CheckLevelEnd();
}

// The library is played in quarters, which the shards of the test program share.
constexpr int quarters = 4;
using ShippedLevels = testing::TestWithParam<int>;
}

// `--gtest_repeat=100 --gtest_shuffle` plays them differently each time.
TEST_P(ShippedLevels, ShowWhatTheRulesSayHoweverQuickTheTaps) {
    Resources resources("data");
    LevelLibrary library;
    library.Load(*resources.ReadText("Match/Data/LevelLibrary", ".json"));
    int run = GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1;
    std::int64_t seed = run * 1'000'003ll;  // a small one would draw only two colours
    // Quarter 1 plays levels 1, 5, 9 and so on, so the four together play each level once.
    for (int index = GetParam(); index < library.GetLevelCount(); index += quarters) {
        const LevelDescription& description = library.GetLevelDescriptions()[std::size_t(index)];
        SCOPED_TRACE(fmt::format("{}, seed {}", description.id, run));
        PlayedLevel level({.data = ParseLevelData(*resources.ReadText(description.filename, ".json")), .seed = seed});
        RandomNumberProvider random(seed);
        for (int round = 0; round < 4 && !level.controller.IsOver(); ++round) {
            // Compared before each round: first the fresh board, then what the last round left at
            // rest. It also builds the views anew, so a difference is reported for the round that
            // made it.
            EXPECT_EQ(level.DifferencesFromANewBoard(), "");
            PlayHastily(level, random);
        }
        if (level.controller.level.ReadyForHeroMode) {
            level.controller.RequestHeroMode();
            level.Settle();
        }
        // Covers the whole play, the hero mode included.
        EXPECT_EQ(level.complaints, "");
    }
}

// Range leaves out its end, so the quarters are 0 to 3.
INSTANTIATE_TEST_SUITE_P(Quarter, ShippedLevels, testing::Range(0, quarters));
