// What a frame costs while a whole board goes off: a rocket meets a chilli on 9 x 9.  In processor time of all threads,
// as others may use the machine too.
#include "PlayedLevel.h"
#include "engine/Window.h"

#include <benchmark/benchmark.h>
#include <cstdlib>
#include <epoxy/gl.h>

static double Milliseconds() {
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

static void Chain(benchmark::State& state, bool isRendered) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    std::vector<double> frames;
    auto measure = [&](auto work) {
        double start = Milliseconds();
        work();
        return Milliseconds() - start;
    };
    for (auto _ : state) {
        PlayedLevel level(
            "RGRGRGRGR\nRRRRGRRRR\nGRGRRRGRG\nRRRRRRRRR\nRGRc-RGRG\nRRRRRRRRR\nGRGRRRGRG\nRRRRGRRRR\nRGRGRGRGR");
        level.engine.pictures.AddBaked("build/play/art");
        auto window = isRendered ? Window::Open("benchmark", 1080, 1920) : nullptr;
        Painter painter;
        frames.push_back(measure([&] { level.BeginTap({3, 4}); }));
        state.counters["tap ms"] = frames.back();
        while (!level.controller.IsBoardReady())
            frames.push_back(measure([&] {
                level.Step();
                level.engine.Draw(painter);
                if (!window) return;
                window->Show(painter);
                glFinish();  // what nobody looks at may never be drawn
            }));
    }
    std::ranges::sort(frames);
    state.counters["frames"] = double(frames.size());
    state.counters["median ms"] = frames[frames.size() / 2];
    state.counters["99 % ms"] = frames[frames.size() * 99 / 100];
}
BENCHMARK_CAPTURE(Chain, OwnWork, false)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(Chain, Rendered, true)->Unit(benchmark::kMillisecond)->Iterations(1);
