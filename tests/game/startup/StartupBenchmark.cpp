// What the start-up costs, with the local server running.  It prints the benchmarkers' tree, without the quick steps.
#include "../../engine/HiddenWindow.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/save/Player.h"
#include "game/startup/Game.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/TestServer.h"

#include <benchmark/benchmark.h>
#include <thread>

// Keeps a stack of the steps that are open. BEGIN pushes the last word of its line, END pops it,
// and a line with a colon gives the time of the innermost open step, so it has to stand between
// the two. After BEGIN A and BEGIN B, ":5" prints 5 and then B, indented by four spaces, while
// ":2" prints nothing.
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

namespace {
struct StartTimes {
    double firstPicture = 0, home = 0, longestFrame = 0;  // milliseconds
};
}

// At the pace of a window, and without the splash's own time.
static StartTimes RunToHome(const GameSetup& setup, const std::function<void(Game&)>& atHome = [](Game&) {}) {
    using Clock = std::chrono::steady_clock;
    // The clock starts before the window and the game are made, so their construction counts in
    // both the first picture and home.
    const auto begun = Clock::now();
    auto since = [](Clock::time_point start) {
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    };
    StartTimes times;
    auto window = OpenHidden(540, 960);
    Game game(setup);
    // Has to happen before Start, or the routine would still wait for the splash.
    game.Initialization().bodies.erase("WaitForSplash");
    game.engine.SetScreen({540, 960});
    game.Start();
    // The scene can be active while the transition still covers it, so both have to be done. The
    // name is asked first, and the transition service is not touched until the main menu is
    // active.
    while (game.engine.scenes.ActiveName() != "MainMenuScene" || Project().TransitionService->IsTransitioning()) {
        auto start = Clock::now();
        game.engine.Step();
        Painter painter;
        game.engine.Draw(painter);
        window->Show(painter);
        // Zero means that nothing has been drawn yet; frames without a shape do not count as a
        // picture.
        if (times.firstPicture == 0 && !painter.shapes.empty()) times.firstPicture = since(begun);
        // Taken before the sleep, so the pace of the window does not hide in it: a frame that
        // works for 5 ms counts as 5, not as 16.7. A frame that takes longer than its sixtieth of
        // a second does not sleep at all.
        times.longestFrame = std::max(times.longestFrame, since(start));
        std::this_thread::sleep_until(start + 1.0s / 60);
    }
    times.home = since(begun);
    // Runs after home has been timed, so whatever it does costs the measurement nothing, and while
    // the game still exists.
    atHome(game);
    return times;
}

// The first start installs what ships and downloads the rest; only the later ones count.
static void StartForTheFirstTime(const GameSetup& setup) {
    // Ten seconds of real time at home let the game go on with its downloads and saving before it
    // is closed, so that later starts find them in the player's folder.
    RunToHome(setup, [](Game& game) {
        Project().Player->SetLevelToPlay(30);
        auto end = std::chrono::steady_clock::now() + 10s;
        while (std::chrono::steady_clock::now() < end) game.engine.Step(), std::this_thread::sleep_for(16ms);
    });
}

// By a player who comes back.
static void StartToHome(benchmark::State& state) {
    TestServer server;
    // Outlives each game of this benchmark; the starts share the folder, which makes the later
    // ones those of a returning player.
    TemporaryFolder player;
    GameSetup setup = {.art = "build/play/art",
                       .player = player.path,
                       .network = server.settings,
                       .logLevel = LogLevel::Off,
                       .createBenchmarker = [](auto& label) { return std::make_shared<LoggingBenchmarker>(label); }};
    StartForTheFirstTime(setup);
    std::vector<double> firstPictures, homes;
    for (auto _ : state) {
        StartTimes times = RunToHome(setup, [&](Game& game) {
            // The list is empty only in the first measured start, so the tree is printed once and
            // not seven times.
            if (homes.empty()) game.Initialization().benchmarker->Report(PrintSlowSteps);
        });
        firstPictures.push_back(times.firstPicture), homes.push_back(times.home);
        // Overwritten by each start, so the report shows the longest frame of the last one, while
        // the two times below are medians.
        state.counters["longest frame, ms"] = times.longestFrame;
    }
    for (auto* each : {&firstPictures, &homes}) std::ranges::sort(*each);
    // With seven starts this is index 3, the fourth of the sorted times.
    state.counters["first picture, ms"] = firstPictures[firstPictures.size() / 2];
    state.counters["home, ms"] = homes[homes.size() / 2];
}
// Real time, because the sleep between frames would be left out of processor time.
BENCHMARK(StartToHome)->Unit(benchmark::kMillisecond)->Iterations(7)->UseRealTime();

// Adds up how long the steps take that bring the content system to life.
class ContentSteps : public DummyBenchmarker {
public:
    // The sum belongs to the caller and has to outlive the benchmarker. Many of these add to the
    // same one, one for each step.
    ContentSteps(const std::string& step, double& sum) : isCounted(steps.contains(step)), sum(sum) {}
    void Start() override { start = std::chrono::steady_clock::now(); }
    // Measures wall time from Start to Stop, so waiting within a step counts too.
    void Stop() override {
        if (isCounted) sum += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

private:
    // Compared letter by letter with the names of the steps: one that is renamed elsewhere
    // silently drops out of the sum.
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

static void ContentInAWarmStart(benchmark::State& state) {
    TestServer server;
    TemporaryFolder player;
    double seconds = 0;
    GameSetup setup = {.art = "build/play/art",
                       .player = player.path,
                       .network = server.settings,
                       .logLevel = LogLevel::Off,
                       .createBenchmarker = [&](auto& step) { return std::make_shared<ContentSteps>(step, seconds); }};
    StartForTheFirstTime(setup);
    for (auto _ : state) {
        // The first start has added to the sum as well, and so has each iteration before this one.
        seconds = 0;
        RunToHome(setup);
        // Takes seconds, as the sum has them. UseManualTime reports this value in place of the
        // length of the whole start.
        state.SetIterationTime(seconds);
    }
}
BENCHMARK(ContentInAWarmStart)->Unit(benchmark::kMillisecond)->Iterations(5)->UseManualTime();
