// What the debug menu costs a game in which nobody opens it.
#include "game/startup/Game.h"
#include "packages/BuildManager/Settings.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

#include <benchmark/benchmark.h>

static void CreatingTheDebugMenu(benchmark::State& state) {
    Game game;
    game.StartServices();
    for (auto _ : state) {
        game.engine.screenFiles.clear();
        DebugMenuService service(ReadSettings<DebugMenuSettings>(game.engine.resources, "DebugMenuSettings"));
    }
}
BENCHMARK(CreatingTheDebugMenu)->Unit(benchmark::kMillisecond)->Iterations(100);

// A frame without a scene, with that many more menus than the game's own.
static void FrameWithClosedDebugMenus(benchmark::State& state) {
    Game game;
    game.StartServices();
    std::deque<DebugMenuService> services;
    for (int i = 0; i < state.range(); ++i)
        services.emplace_back(ReadSettings<DebugMenuSettings>(game.engine.resources, "DebugMenuSettings"));
    for (auto _ : state) game.engine.Step();
}
BENCHMARK(FrameWithClosedDebugMenus)->Unit(benchmark::kMicrosecond)->Arg(0)->Arg(10);
