#pragma once
#include "BalancingArguments.h"
#include "packages/FileManagement/TemporaryFolder.h"

class AutobotController;
class Console;

// One unattended balancing run, in a game without a window.  It always ends: at the end of the range, at the first
// error that is logged, or when the game has stopped making progress.
class AutomatedBalancing : public Tracked {
public:
    // To be made before the game's start-up, which has to find the level files and may log errors too.
    AutomatedBalancing(BalancingArguments arguments, Console& console);

    // Steps the game until the run is over, and returns the exit code; the attempts stay in the service's reporter.
    // Throws std::invalid_argument when the range holds a level that the game lacks.
    int Run(AutobotController& autobot);

private:
    void ReplaceLevelLibrary();
    void Configure(AutobotController& autobot) const;
    void HandleLog(LogLevel level);

    const BalancingArguments arguments;
    std::optional<TemporaryFolder> levelFolder;
    bool hasLoggedError = false, wasStuck = false;
};
