/*
 * Runs the bot over a range of levels without a tester and turns the outcome into an exit code.
 * The constructor listens for logged errors and can put given level files in place of the library;
 * Run then configures the service, starts it and steps the engine itself, frame by frame. The loop
 * ends when the service is done, an error is logged, the game quits or no attempt ends for too
 * long. Errors and stuck levels are remembered in two flags, which Run reads at the end.
 */
#include "AutomatedBalancing.h"

#include "AutobotConsts.h"
#include "AutobotController.h"
#include "engine/Engine.h"
#include "game/match/AutobotMove.h"
#include "game/match/MatchGameController.h"
#include "packages/CoreDebugLayer/Console.h"

#include <fstream>

static constexpr float secondsOfFrame = 1 / 60.0f;

AutomatedBalancing::AutomatedBalancing(BalancingArguments arguments, Console& console)
    : arguments(std::move(arguments)) {
    // Subscribed before the library is replaced, so errors logged during that count too.
    console.lineLogged.Add(this, [this](LogLevel level, const std::string&) { HandleLog(level); });
    if (!this->arguments.levelFiles.empty()) ReplaceLevelLibrary();
}

// As a pack would: by a folder that lies over the shipped data.
void AutomatedBalancing::ReplaceLevelLibrary() {
    std::filesystem::path folder = levelFolder.emplace().path, library = folder / LevelLibrary::file;
    std::filesystem::create_directories(library.parent_path());
    std::filesystem::create_directories(folder / "Balancing");
    std::vector<LevelDescription> levels;
    for (const std::filesystem::path& file : arguments.levelFiles) {
        // A file "a/level7.json" becomes "Balancing/level7", which serves as id and filename, and
        // is copied to that path with ".json" added. Two files with the same stem make copy_file
        // throw, since it doesn't overwrite.
        std::string name = "Balancing/" + file.stem().string();
        std::filesystem::copy_file(file, folder / (name + ".json"));
        levels.push_back({.id = name, .filename = name});
    }
    // The flush belongs to the test: a failed write shows here, before the folder is mounted.
    if (!(std::ofstream(library) << ToJson(levels).dump() << std::flush))
        throw std::runtime_error(library.string() + " can't be written");
    Engine::Current().Mount(folder);
}

void AutomatedBalancing::HandleLog(LogLevel level) { hasLoggedError |= level >= LogLevel::Error; }

void AutomatedBalancing::Configure(AutobotController& autobot) const {
    int last = autobot.Service().getlevelMax(), end = arguments.levelEnd.value_or(last);
    // Checked before any setting is changed. Without a levelEnd the range runs to the last level;
    // a range from 5 to 3 is refused.
    if (end > last || arguments.levelStart > end)
        throw std::invalid_argument(
            fmt::format("there are no levels from {} to {}: the last is {}", arguments.levelStart, end, last));
    AutoBotSettings& settings = autobot.Service().Settings();
    settings.mode = AutobotGameplayMode::Balancing;
    settings.iterationStartLevel = arguments.levelStart;
    settings.iterationEndLevel = end;
    settings.setIterations = arguments.iterations;
    settings.shouldLog = false;
}

// Against the clock a bot that never pauses would win every level.  Half a frame less lets the pause end in time.
static float PauseBetweenActions() {
    MatchGameController* match = LevelServices::Current().matchGame.MatchGameController();
    if (!match || !match->level.IsTimeAttackMode() || match->IsOver()) return 0;
    // At 60 frames a second, delta / 2 takes about 0.008 seconds off the pause.
    return std::chrono::duration<float>(timeOfBotsMove).count() - Engine::Current().delta / 2;
}

int AutomatedBalancing::Run(AutobotController& autobot) {
    Configure(autobot);
    Engine& engine = Engine::Current();
    AutobotService& service = autobot.Service();
    // A level given up doesn't end the run; the remaining ones are still played, and only the exit
    // code tells of it.
    autobot.Gameplay().levelStuck.Add(this, [this] { wasStuck = true; });

    // The bot gives a stuck level up by itself.  This limit is for a game that does not even let it do that.
    const double patience = 2 * autobot.Gameplay().settings.maxSecondsWithoutLevelCompletitionToTerminate + 10;
    // Patience counts from the last attempt that ended, not from the start of the run. With a
    // limit of 60 seconds per level it is 2 * 60 + 10 = 130.
    double lastProgress = engine.loop.realTime;
    service.Start();
    while (service.Enabled() && !hasLoggedError && !engine.input.quits) {
        std::size_t attempts = service.Reporter().Attempts().size();
        // Set before every step, because the pause depends on the level that is loaded at that
        // moment and on whether it is over.
        service.Settings().delayInSecondsBetweenActions = PauseBetweenActions();
        engine.Step(secondsOfFrame);
        if (service.Reporter().Attempts().size() > attempts) lastProgress = engine.loop.realTime;
        if (engine.loop.realTime - lastProgress <= patience) continue;
        Log(LogLevel::Warn,
            fmt::format("No attempt has ended for {} seconds. {}", patience, service.GetLevelProgressString()));
        wasStuck = true;
        break;
    }
    engine.Step(secondsOfFrame);  // the console tells of a line in the next frame
    // An error outranks a stuck level, and the engine's own code counts only if there was neither.
    int exitCode = hasLoggedError ? AutobotConsts::exitAfterError
                   : wasStuck     ? AutobotConsts::exitAfterStuckLevel
                                  : engine.exitCode;
    // The code is settled by now, so an error logged while stopping doesn't change it.
    service.Stop();
    return exitCode;
}
