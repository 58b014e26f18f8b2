// What the frames of the real game cost at 1080 x 1920: the game's own work in processor time, and with drawing, by the
// clock and in processor time of all threads.
#include "../../engine/HiddenWindow.h"
#include "../playback/PlayedLevel.h"
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

static double Milliseconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

namespace {
// A full board on which a rocket lies beside a chilli.
struct TimedLevel {
    TimedLevel() {
        scene->Play(DrawLevel(
            "RGRGRGRGR\nRRRRGRRRR\nGRGRRRGRG\nRRRRRRRRR\nRGRc-RGRG\nRRRRRRRRR\nGRGRRRGRG\nRRRRGRRRR\nRGRGRGRGR", 5));
        // Until the packs that ship are installed, which only the first start does.
        const auto isInstalled = std::chrono::steady_clock::now() + 3s;
        do Frame();
        while (!scene->IsReadyForGameplay() || std::chrono::steady_clock::now() < isInstalled);
        times.clear();
    }

    void Frame() {
        double start = Milliseconds(CLOCK_MONOTONIC), processor = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
        double own = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
        game.engine.Step();
        game.engine.Draw(painter);
        times["own"].push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own);
        window->Show(painter);
        glFinish();  // what nobody looks at may never be drawn
        times["drawn"].push_back(Milliseconds(CLOCK_MONOTONIC) - start);
        times["CPU"].push_back(Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - processor);
    }

    void Report(benchmark::State& state) {
        for (auto& [name, frames] : times) {
            std::ranges::sort(frames);
            state.counters[name + " median"] = frames[frames.size() / 2];
            state.counters[name + " 99 %"] = frames[frames.size() * 99 / 100];
        }
        times.clear();
    }

    Game game{{.data = "data", .art = "build/play/art"}};
    Ref<MatchGameSceneController> scene =
        (game.StartServices(), LoadObject("Assets/Scenes/MatchGameScene"))->Get<MatchGameSceneController>();
    std::unique_ptr<Window> window = OpenHidden(1080, 1920);
    Painter painter;
    std::map<std::string, std::vector<double>> times;
};
}

static void Popup(benchmark::State& state, int firstFrame, int frames) {
    TimedLevel level;
    auto popup = LoadObject("Prefabs/UI/Popups/LevelSelectPopup")->Get<AbstractPopupController>();
    CurrentScene().PopupManager->Open(popup);
    popup->InitWithSpoofData();
    for (int i = 0; i < firstFrame; ++i) level.Frame();
    level.times.clear();
    for (auto _ : state)
        for (int i = 0; i < frames; ++i) level.Frame();
    level.Report(state);
}
BENCHMARK_CAPTURE(Popup, Entering, 1, 30)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(Popup, Open, 60, 200)->Unit(benchmark::kMillisecond)->Iterations(1);

// The whole board goes off.
static void Chain(benchmark::State& state) {
    TimedLevel level;
    for (auto _ : state) {
        level.scene->Controller().OnTapped({3, 4});
        do level.Frame();
        while (!level.scene->IsReadyForGameplay());
    }
    level.Report(state);
}
BENCHMARK(Chain)->Unit(benchmark::kMillisecond)->Iterations(1);
