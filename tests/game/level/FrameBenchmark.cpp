// What a frame costs: the first popup over the kitchen and a full board of 81 tokens.
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "engine/Window.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"
#include "game/framework/RegisterFramework.h"
#include "game/level/PlayerInMemory.h"
#include "game/level/RegisterLevel.h"

#include <benchmark/benchmark.h>
#include <cstdlib>
#include <epoxy/gl.h>

namespace {
// Sets up the whole scene before a benchmark's timed loop. The order of the members matters, since
// they are initialised from top to bottom: types are registered before the engine starts, and the
// services are connected before the kitchen loads. The constructor's body runs after all of them.
struct Game {
    Game() {
        SceneObject& board = SceneObject::Create("board");
        const char* colours[] = {"red", "blue", "green", "yellow", "orange", "purple"};
        for (int i = 0; i < 81; ++i) {
            SceneObject& cell = SceneObject::Create("cell", &board);
            // Centres the 9 by 9 board on the origin: the columns run from -448 to 448.
            cell.x = float(i % 9 - 4) * 112, cell.y = float(i / 9 - 4) * 112, cell.width = cell.height = 112;
            cell.Add<Image>().picture = i % 2 ? "cell-dark" : "cell-light";
            SceneObject& token = SceneObject::Create("token", &cell);
            token.width = token.height = 112;
            // Gives the same as i % 6, so the colours run in order and each row starts three
            // further on: cell 9 gets index 3.
            token.Add<Image>().picture = fmt::format("token-{}", colours[i * 7 % 6]);
        }
        LoadObject("Prefabs/Scenes/Popups");
        auto popup = LoadObject("Prefabs/UI/Popups/LevelSelectPopup")->Get<AbstractPopupController>();
        CurrentScene().PopupManager->LaunchPopup(popup);
        // Keeps the launch of the popup out of the measured frames.
        for (int i = 0; i < 60; ++i) engine.Step();
    }

    const bool isRegistered = [] {
        // The static runs once per process, while a Game is built for each run of a benchmark.
        static const bool once =
            (RegisterEngineTypes(Types::All()), RegisterFramework(Types::All()), RegisterLevel(Types::All()), true);
        return once;
    }();
    GameRefs refs;
    Engine engine{{.data = "data", .art = "build/play/art"}};
    PlayerInMemory player;
    LevelServices services{{}, [this](auto& name) { return engine.resources.ReadText(name, ".json"); }};
    // Exists for its initialiser, which has to run between the services above and the kitchen
    // below.
    const bool isServed = [this] {
        services.inventory = &player.inventory;
        services.progress = &player.progress;
        refs.project.LevelServices = &services;
        return true;
    }();
    Ref<SceneObject> kitchen = LoadObject("Prefabs/Scenes/Home");
};

void Step(benchmark::State& state) {
    Game game;
    for (auto _ : state) game.engine.Step();
}

void Paint(benchmark::State& state) {
    Game game;
    Painter painter;
    for (auto _ : state) game.engine.Draw(painter);
    state.counters["triangles"] = double(painter.indices.size()) / 3;
    state.counters["commands"] = double(painter.commands.size());
}

void Render(benchmark::State& state) {
    // The 0 keeps a driver that the environment already names.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Game game;
    auto window = Window::Open("benchmark", 1080, 1920);
    Painter painter;
    // Drawn once outside the loop, so that the time is that of showing a finished picture.
    game.engine.Draw(painter);
    for (auto _ : state) {
        window->Show(painter);
        glFinish();  // what nobody looks at may never be drawn
    }
}
}

BENCHMARK(Step)->Unit(benchmark::kMillisecond);
BENCHMARK(Paint)->Unit(benchmark::kMillisecond);
// Wall time counts here, because waiting for the graphics may use little of the processor; the CPU
// time covers all threads of the process.
BENCHMARK(Render)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
