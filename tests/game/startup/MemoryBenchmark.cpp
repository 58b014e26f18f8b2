// Whether levels leave memory behind: two hundred of them in one process, and home between them.
#include "ProcessMemory.h"
#include "game/Bot.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/HomeScreen.h"

#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

// Visits a level two hundred times in one process, going home after each visit, and reports the
// memory of the process after visit 20 and after visit 200, so that memory left behind shows as
// growth between the two.
static void TwoHundredLevels(benchmark::State& state) {
    Bot bot({.data = "data", .art = "build/play/art", .logLevel = LogLevel::Off});
    bot.game.Start();
    EXPECT_TRUE(bot.ComesTo("MainMenuScene"));
    for (auto _ : state)
        for (int visit = 1; visit <= 200; ++visit) {
            // Visit 20 plays level 20 and visit 21 level 1 again, so the first measurement already
            // includes every level.
            Project().Player->SetLevelToPlay(1 + (visit - 1) % 20);  // the same pictures again and again
            Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
            EXPECT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
            for (int move = 0; move < 3; ++move) {
                bot.Tap();
                EXPECT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
            }
            Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
            EXPECT_TRUE(bot.ComesTo("MainMenuScene"));
            bot.Wait(1);
            if (visit == 20 || visit == 200) state.counters[fmt::format("after {}, MB", visit)] = MegabytesOfProcess();
        }
}
// One iteration, because the two hundred visits are inside it and a second would start from a used
// process.
BENCHMARK(TwoHundredLevels)->Unit(benchmark::kSecond)->Iterations(1);
