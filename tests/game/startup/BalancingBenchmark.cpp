// How many attempts the bot plays in a second, in the whole game without a window.
#include "game/startup/Game.h"
#include "game/tools/bot/AutobotController.h"
#include "game/tools/bot/AutomatedBalancing.h"

#include <benchmark/benchmark.h>

static void BalancingAttempts(benchmark::State& state) {
    // Start and end level are the same below, so a single run of the loop plays this many attempts
    // at one level.
    constexpr int attempts = 30;
    int level = int(state.range());
    Game game({.art = "build/play/art"});
    AutomatedBalancing balancing({.levelStart = level, .levelEnd = level, .iterations = attempts}, game.console);
    game.StartServices();
    game.Start();
    for (auto _ : state)
        if (balancing.Run(*Project().autobotController) != 0) state.SkipWithError("the run has failed");
    // The rate divides by the measured time, here the CPU time of the whole process: 30 attempts
    // that cost 2 seconds show as 15.
    state.counters["attempts"] = benchmark::Counter(attempts, benchmark::Counter::kIsIterationInvariantRate);
}
BENCHMARK(BalancingAttempts)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->Iterations(1)
    ->ArgName("level")
    ->Arg(1)
    ->Arg(15)
    ->Arg(23)
    ->Arg(30);
