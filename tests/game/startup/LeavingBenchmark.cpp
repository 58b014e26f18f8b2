// Leaving for good and starting anew, ten times in one process: how long it takes, and whether memory is left behind.
#include "game/OnlineSession.h"

#include <benchmark/benchmark.h>

static void LeaveAndStartAnew(benchmark::State& state) {
    TemporaryFolder device;
    TestServer server;
    std::vector<double> megabytes;
    for (auto _ : state)
        for (int run = 0; run <= 10; ++run) {
            OnlineSession session(device.path, server.settings);
            session.Connect();
            server.TakeCalls();  // which are kept in this process, too
            megabytes.push_back(double(session.game.engine.CountLoaded().heapBytes) / (1 << 20));
            for (const char* button :
                 {"SettingsButton", "PrivacyButton", "DeleteDataButton", "ConfirmDeleteDataButton", "StartAnewButton"})
                session.Press(button);
        }
    state.counters["after the first, MB"] = megabytes[1];
    state.counters["after the tenth, MB"] = megabytes[10];
}
BENCHMARK(LeaveAndStartAnew)->Unit(benchmark::kSecond)->Iterations(1);
