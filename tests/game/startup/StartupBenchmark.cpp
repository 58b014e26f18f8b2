// What the start-up costs, with the local server running.  It prints the benchmarkers' tree, without the quick steps.
#include "../../engine/HiddenWindow.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/startup/Game.h"
#include "server/TestServer.h"

#include <benchmark/benchmark.h>
#include <thread>

static void PrintSlowSteps(const std::string& report) {
    std::vector<std::string> open;
    for (const std::string& line : Split(report, "\n"))
        if (line.starts_with("BEGIN"))
            open.push_back(line.substr(line.rfind(' ') + 1));
        else if (line.starts_with("END"))
            open.pop_back();
        else if (line.starts_with(":") && std::stoi(line.substr(1)) >= 3)
            fmt::print("{:>8}  {}{}\n", line.substr(1), std::string(2 * open.size(), ' '), open.back());
}

// At the pace of a window, and without the splash's own time.
static void StartToHome(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    TestServer server;
    for (auto _ : state) {
        auto window = OpenHidden(540, 960);
        Game game({.art = "build/play/art",
                   .network = server.settings,
                   .logLevel = LogLevel::Off,
                   .createBenchmarker = [](auto& label) { return std::make_shared<LoggingBenchmarker>(label); }});
        game.Initialization().bodies.erase("WaitForSplash");
        game.engine.SetScreen({540, 960});
        game.Start();
        std::chrono::duration<double, std::milli> longest{};
        while (game.engine.scenes.ActiveName() != "MainMenuScene" || Project().TransitionService->IsTransitioning()) {
            auto start = Clock::now();
            game.engine.Step();
            Painter painter;
            game.engine.Draw(painter);
            window->Show(painter);
            longest = std::max<decltype(longest)>(longest, Clock::now() - start);
            std::this_thread::sleep_until(start + 1.0s / 60);
        }
        state.counters["longest frame ms"] = longest.count();
        game.Initialization().benchmarker->Report(PrintSlowSteps);
    }
}
BENCHMARK(StartToHome)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();
