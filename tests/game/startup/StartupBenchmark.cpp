// What the start-up costs, with the local server running.  It prints the benchmarkers' tree, without the quick steps.
#include "../../engine/HiddenWindow.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/startup/Game.h"
#include "packages/FileManagement/TemporaryFolder.h"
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

// At the pace of a window, and without the splash's own time.  Returns the longest frame in milliseconds.
static double RunToHome(Game& game) {
    using Clock = std::chrono::steady_clock;
    auto window = OpenHidden(540, 960);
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
    return longest.count();
}

static void StartToHome(benchmark::State& state) {
    TestServer server;
    for (auto _ : state) {
        Game game({.art = "build/play/art",
                   .network = server.settings,
                   .logLevel = LogLevel::Off,
                   .createBenchmarker = [](auto& label) { return std::make_shared<LoggingBenchmarker>(label); }});
        state.counters["longest frame ms"] = RunToHome(game);
        game.Initialization().benchmarker->Report(PrintSlowSteps);
    }
}
BENCHMARK(StartToHome)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

// Adds up how long the steps take that bring the content system to life.
class ContentSteps : public DummyBenchmarker {
public:
    ContentSteps(const std::string& step, double& sum) : isCounted(steps.contains(step)), sum(sum) {}
    void Start() override { start = std::chrono::steady_clock::now(); }
    void Stop() override {
        if (isCounted) sum += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

private:
    inline static const std::set<std::string> steps = {
        "CreateAssetManager",       "AssetBundlePackInitialiser",  "IntegrateContentEngineService",
        "IntegrateDLCService",      "CreateOtaContentManager",     "CreateAdditionalLocalisationManager",
        "CreateContentSystem",      "InitContentSystem",           "InitOtaService",
        "EnterContentRoot",         "ReadLevelLibraryFromContent", "CompleteAdditionalLocalisation",
        "PermitBackgroundDownloads"};
    bool isCounted;
    double& sum;
    std::chrono::steady_clock::time_point start;
};

// The first start installs what ships and downloads the rest; only the later ones count.
static void ContentInAWarmStart(benchmark::State& state) {
    TestServer server;
    TemporaryFolder player;
    double seconds = 0;
    GameSetup setup = {.art = "build/play/art",
                       .player = player.path,
                       .network = server.settings,
                       .logLevel = LogLevel::Off,
                       .createBenchmarker = [&](auto& step) { return std::make_shared<ContentSteps>(step, seconds); }};
    {
        Game game(setup);
        RunToHome(game);
        auto end = std::chrono::steady_clock::now() + 10s;
        while (std::chrono::steady_clock::now() < end) game.engine.Step(), std::this_thread::sleep_for(16ms);
    }
    for (auto _ : state) {
        seconds = 0;
        Game game(setup);
        RunToHome(game);
        state.SetIterationTime(seconds);
    }
}
BENCHMARK(ContentInAWarmStart)->Unit(benchmark::kMillisecond)->Iterations(5)->UseManualTime();
