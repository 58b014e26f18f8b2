// What one event costs the frame in which it happens: all user properties, every provider, and the hand-over to the
// file.
#include "game/Bot.h"
#include "game/analytics/AnalyticsService.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"

#include <benchmark/benchmark.h>

static void LevelAccountWithAllUserProperties(benchmark::State& state) {
    Bot bot({.data = "data"});
    ServiceManager::Get<AnalyticsService>()->PostConsentInitialise();
    for (auto _ : state) Fire(LevelAccountSignal{});
    state.counters["user properties"] = double(ServiceManager::Get<AnalyticsService>()->UserProperties().size());
}
BENCHMARK(LevelAccountWithAllUserProperties)->Unit(benchmark::kMicrosecond)->Iterations(200);
