// How long the slowest frame takes between the player's second "no" and the last offer to play on.
#include "game/RunningGame.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/retention/playon/PlayOnMessagePopup.h"
#include "game/settings/KavonRemoteConfigController.h"

#include <benchmark/benchmark.h>

namespace {
// A running game prepared so that the last offer has something to say: the messages are switched
// on and a win streak is under way.
struct LastOffer : RunningGame {
    LastOffer() {
        Made<KavonRemoteConfigController>().TryApply(R"({"ContextualPlayOnMessages_enabled": true})");
        Project().Player->SetLevelToPlay(20);
        auto& streak = Made<WinStreakEventController>();
        // The streak becomes active only after some steps, and its state is forced after that.
        EXPECT_TRUE(WaitFor([&] { return streak.IsActive(); }));
        streak.ForceState(2);
    }
    void TestBody() override {}
};
}

static void OpenTheLastOffer(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    // Each round starts a new game, so no popup of an earlier round has been loaded in it.
    for (auto _ : state) {
        LastOffer bench;
        bench.OpenLevel("17");
        bench.Scene().ForceLevelLose();
        Clock::duration slowest{};
        // Steps until the offer is the current popup. The limit of 60 seconds is in time of the
        // game, not of the clock.
        for (const float end = bench.time + 60; !bench.CurrentPopup().As<PlayOnMessagePopup>();) {
            EXPECT_LT(bench.time, end) << "the offer does not come";
            const auto begun = Clock::now();
            // Any other popup is refused as soon as it is at rest. Each refusal sets the slowest
            // frame back to zero, so what remains is the time since the last "no". The clock is
            // already running, so the refusal itself counts in its frame.
            if (bench.CurrentPopup() && bench.CurrentPopup()->IsAtRest()) {
                bench.CurrentPopup()->Escape();
                slowest = {};
            }
            bench.Step();
            slowest = std::max(slowest, Clock::now() - begun);
        }
        state.counters["slowest frame, ms"] = std::chrono::duration<double, std::milli>(slowest).count();
    }
}
BENCHMARK(OpenTheLastOffer)->Unit(benchmark::kMillisecond)->Iterations(3);
