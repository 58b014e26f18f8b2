// Leaving for good and starting anew, ten times in one process: how long it takes, and whether memory is left behind.
#include "game/Bot.h"
#include "game/framework/application/IDeferredConnector.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/TestServer.h"

#include <benchmark/benchmark.h>
#include <thread>

static void LeaveAndStartAnew(benchmark::State& state) {
    TemporaryFolder device;
    TestServer server;
    std::vector<double> megabytes;
    for (auto _ : state)
        for (int run = 0; run <= 10; ++run) {
            Bot bot({.data = "data", .player = device.path + "/player", .network = server.settings}, false);
            bot.game.Start();
            auto isConnecting = [] {
                return !Project().DeferredConnector || Project().DeferredConnector->IsConnectionInProgress();
            };
            for (; isConnecting(); bot.Step()) std::this_thread::sleep_for(1ms);
            bot.ComesTo("MainMenuScene");
            megabytes.push_back(double(bot.game.engine.CountLoaded().heapBytes) / (1 << 20));
            for (const char* button :
                 {"SettingsButton", "PrivacyButton", "DeleteDataButton", "ConfirmDeleteDataButton", "StartAnewButton"})
                bot.Press(button);
        }
    state.counters["after the first, MB"] = megabytes[1];
    state.counters["after the tenth, MB"] = megabytes[10];
}
BENCHMARK(LeaveAndStartAnew)->Unit(benchmark::kSecond)->Iterations(1);
