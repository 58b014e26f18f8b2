// What the last offer to play on costs the frame in which it opens, after the player has declined the two before it.
#include "game/RunningGame.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/retention/playon/PlayOnMessagePopup.h"

#include <benchmark/benchmark.h>

namespace {
struct LastOffer : RunningGame {
    LastOffer() {
        Project().Player->SetLevelToPlay(20);
        auto& streak = *Project().MetaGameHandler->TryGetFeature<WinStreakEventController>();
        WaitFor([&] { return streak.IsActive(); });
        streak.ForceState(2);
    }
    void TestBody() override {}
};
}

static void OpenTheLastOffer(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    for (auto _ : state) {
        LastOffer bench;
        bench.OpenLevel("17");
        bench.Scene().ForceLevelLose();
        Clock::duration opening{};
        while (!bench.CurrentPopup().As<PlayOnMessagePopup>()) {
            if (bench.CurrentPopup() && bench.CurrentPopup()->IsAtRest()) bench.CurrentPopup()->Escape();
            const auto begun = Clock::now();
            bench.Step();
            opening = Clock::now() - begun;
        }
        state.counters["frame, ms"] = std::chrono::duration<double, std::milli>(opening).count();
    }
}
BENCHMARK(OpenTheLastOffer)->Unit(benchmark::kMillisecond)->Iterations(3);
