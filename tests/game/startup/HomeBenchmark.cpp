// How long the player waits for the home screen, in seconds of the game, and what it costs at rest and while paging.
#include "../../engine/HiddenWindow.h"
#include "ProcessMemory.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/IdleHome.h"
#include "game/save/Player.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <gtest/gtest.h>

static double MillisecondsOf(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

static void ComingHome(benchmark::State& state) {
    Bot bot({.data = "data", .art = "build/play/art"});
    bot.game.StartLevel("1");
    EXPECT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    for (auto _ : state) {  // its time is the game's own work on the way
        float left = bot.time;
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
        EXPECT_TRUE(bot.ComesTo("MainMenuScene"));
        float revealed = bot.time;
        EXPECT_TRUE(ComesToIdleHome(bot));
        state.counters["level to boot flow, s"] = revealed - left;
        state.counters["reveal to Play, s"] = bot.time - revealed;
    }
}
BENCHMARK(ComingHome)->Unit(benchmark::kMillisecond)->Iterations(1);

namespace {
// Home, mostly at 1080 x 1920: the game's own work for each frame in processor time, and with drawing, by the clock and
// in processor time of all threads.
struct TimedHome {
    explicit TimedHome(int medallions = 0, int width = 1080) : window(OpenHidden(width, width * 16 / 9)) {
        bot.game.engine.SetScreen({float(width), float(width * 16 / 9)});
        Project().Player->SetLevelToPlay(30);
        HomeServices::Current().medallions.clear();
        for (int i = 0; i < medallions; ++i)
            HomeServices::Current().medallions.push_back(
                {"Prefabs/UI/MainMenuSceneButtons/DebugMockMedallion", HudColumnPosition(i % 2), i});
        bot.game.Start();
        EXPECT_TRUE(ComesToIdleHome(bot));
    }

    void Frame() {
        double start = MillisecondsOf(CLOCK_MONOTONIC), processor = MillisecondsOf(CLOCK_PROCESS_CPUTIME_ID);
        double own = MillisecondsOf(CLOCK_THREAD_CPUTIME_ID);
        bot.game.engine.Step();
        bot.game.engine.Draw(painter);
        times["own"].push_back(MillisecondsOf(CLOCK_THREAD_CPUTIME_ID) - own);
        window->Show(painter);
        glFinish();
        times["drawn"].push_back(MillisecondsOf(CLOCK_MONOTONIC) - start);
        times["CPU"].push_back(MillisecondsOf(CLOCK_PROCESS_CPUTIME_ID) - processor);
    }

    void Report(benchmark::State& state) {
        for (auto& [name, frames] : times) {
            std::ranges::sort(frames);
            state.counters[name + " median, ms"] = frames[frames.size() / 2];
            state.counters[name + " 99 %, ms"] = frames[frames.size() * 99 / 100];
        }
    }

    Bot bot{{.data = "data", .art = "build/play/art"}};
    std::unique_ptr<Window> window;
    Painter painter;
    std::map<std::string, std::vector<double>> times;
};
}

// Only Zorbel moves, and what the kitchen has of its own.  A width of 540 is that of the window.
static void Idling(benchmark::State& state) {
    TimedHome home(0, int(state.range()));
    for (int i = 0; i < 120; ++i) home.Frame();
    home.times.clear();
    for (auto _ : state)
        for (int i = 0; i < 600; ++i) home.Frame();
    const auto& processor = home.times["CPU"];
    double seconds = std::accumulate(processor.begin(), processor.end(), 0.0) / 1000;
    state.counters["cores at 60 frames a second"] = seconds / double(processor.size()) * 60;
    state.counters["memory, MB"] = MegabytesOfProcess();
    home.Report(state);
}
BENCHMARK(Idling)->ArgName("width")->Arg(540)->Arg(1080)->Unit(benchmark::kMillisecond)->Iterations(1);

static void PagingWithTwelveMedallions(benchmark::State& state) {
    TimedHome home(12);
    for (auto _ : state)
        for (int frame = 0; frame < 120; ++frame) {
            Vec2 finger = {540 + 500 * std::sin(float(frame) / 10), 1000};
            home.bot.game.engine.input.touches = {{0, frame == 0 ? TouchPhase::Began : TouchPhase::Moved, finger}};
            home.Frame();
        }
    home.Report(state);
}
BENCHMARK(PagingWithTwelveMedallions)->Unit(benchmark::kMillisecond)->Iterations(1);
