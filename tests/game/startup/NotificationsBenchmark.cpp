// What a change of window costs the frame in which it happens: all builders, the quiet hours and the sorting.
#include "game/Bot.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"

#include <benchmark/benchmark.h>

static void SchedulingPass(benchmark::State& state) {
    Bot bot({.data = "data"});
    Made<PlayerLivesController>().DeductLives(1);
    auto notifications = ServiceManager::Get<LocalNotificationService>();
    for (auto _ : state) {
        notifications->OnApplicationFocus(false);
        notifications->OnApplicationFocus(true);
    }
    state.counters["notifications"] = double(notifications->Plan().size());
}
BENCHMARK(SchedulingPass)->Unit(benchmark::kMicrosecond)->Iterations(200);
