#pragma once
#include "LaunchErrorCodes.h"

// Records the launch code of the current start-up step, and how long each step took.
class LaunchCodeHandler : public Tracked {
public:
    void Init() { SetCriticalErrorCode(LaunchErrorCodes::LaunchSceneAwake); }
    void SetCriticalErrorCode(LaunchErrorCodes code);
    void SetSharedTechCode(LaunchErrorCodes code);          // of a sub-step; it is shown until the next main code
    int ShownCode() const;                                  // the sub-step's code while one runs
    const std::string& Report() const { return allDebug; }  // a line for each step

    // The console delivers a line one frame late.  This is the code that was in force when that line was logged.
    int CodeOfLoggedLine() const { return codeOfLoggedLine; }

private:
    void PostCodeBehindLoggedLines();
    int codeOfLoggedLine = 0;
    using Clock = std::chrono::steady_clock;
    LaunchErrorCodes criticalErrorCodeMainRoutine = LaunchErrorCodes::None;
    Clock::time_point started = Clock::now();
    std::int64_t lastMillis = 0;
    std::string allDebug;
};
