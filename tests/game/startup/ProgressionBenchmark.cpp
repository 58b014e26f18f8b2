// What the streaks, the dish of the day, the piggy bank and their medallions cost in a frame at home, how long a player
// waits for the play button after a win with all of them, and what a reward track's count adds to a move.
#include "../board/Moves.h"
#include "game/board/rules/GroupMatchers.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/events/EventBench.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/levels/ObjectiveTrackers.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/home/IdleHome.h"
#include "game/progression/dailyevent/DailyEventController.h"
#include "game/progression/piggybank/PiggyBankEventController.h"
#include "game/progression/winstreak/WinStreakEventController.h"

#include <benchmark/benchmark.h>

namespace {
struct AllProgression : EventBench {
    explicit AllProgression(int level) {
        Project().Player->SetLevelToPlay(level);
        Offer<RewardTrackEvent>("reward-track").GetSavedDataOfType<RewardTrackEventSaveData>().Entered = true;
        Offer<HotStreakEvent>("hot-streak").Inbox.ConsumeAllNotifications();
    }
    void TestBody() override {}
};
}

// In the first levels no streak and no bank is for this player yet, and the controllers go on looking.
static void HomeFrameOfProgression(benchmark::State& state) {
    AllProgression bench(int(state.range()));
    state.SetLabel(state.range() < 8 ? "no bank or streak fits" : "all run");
    bench.OpenHome();
    bench.Wait(5);
    const MetaGameHandler& hub = Made<MetaGameHandler>();
    const std::vector<Ref<EventController>> controllers = {hub.TryGetFeature<WinStreakEventController>(),
                                                           hub.TryGetFeature<PiggyBankEventController>(),
                                                           hub.TryGetFeature<DailyEventController>()};
    auto medallions = bench.home.screen->MedallionParent().GetAll<Component>();
    for (auto _ : state) {
        for (const auto& controller : controllers) controller->OnFrame();
        bench.events.UpdateEvents();
        for (const auto& component : medallions)
            if (component) component->Update(1 / 60.0f);
    }
    state.counters["parts of medallions"] = double(medallions.size());
}
BENCHMARK(HomeFrameOfProgression)->Unit(benchmark::kMicrosecond)->Arg(3)->Arg(30);

static void PlayAfterAWin(benchmark::State& state) {
    AllProgression bench(32);  // an ordinary level: a hard one pays more, which then takes longer to fly
    bench.OpenHome();
    EXPECT_TRUE(ComesToIdleHome(bench));
    for (auto _ : state) {
        bench.OpenLevel("32");
        LevelCheats::Win();
        bench.Press("ContinueButton");
        EXPECT_TRUE(bench.ComesTo("MainMenuScene"));
        const float revealed = bench.time;
        EXPECT_TRUE(ComesToIdleHome(bench));
        state.counters["reveal to Play, s"] = bench.time - revealed;
    }
}
BENCHMARK(PlayAfterAWin)->Unit(benchmark::kMillisecond)->Iterations(1);

static void MoveWithRewardTrack(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    AllProgression bench(30);
    bench.OpenLevel("30");
    GridResolver& resolver = *bench.Match().level.resolver;
    const CountOnBoard count = BoardCounts::TokensOf("Blue");
    Clock::duration moving{}, counting{};
    int found = 0;
    for (auto _ : state) {
        const auto taps = GetValidPlayerMatchActions(resolver);
        if (taps.empty()) continue;
        const auto begun = Clock::now();
        PlayTap(resolver, taps.front()[0].Origin());
        Settle(resolver);
        const auto moved = Clock::now();
        for (const auto& stage : resolver.AllResolutionStages())
            count(*stage, [&](int amount, GridIndex) { found += amount; });
        moving += moved - begun, counting += Clock::now() - moved;
    }
    state.counters["added, %"] = 100.0 * double(counting.count()) / double(moving.count());
    state.counters["found"] = found;
}
BENCHMARK(MoveWithRewardTrack)->Unit(benchmark::kMicrosecond)->Iterations(200);
