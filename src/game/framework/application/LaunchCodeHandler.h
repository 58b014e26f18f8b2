#pragma once
#include "LaunchErrorCodes.h"

// Keeps the step that the start-up is at, and how long each one took.
class LaunchCodeHandler : public Tracked {
public:
    void Init() { SetCriticalErrorCode(LaunchErrorCodes::LaunchSceneAwake); }
    void SetCriticalErrorCode(LaunchErrorCodes code);
    void SetSharedTechCode(LaunchErrorCodes code);  // of a finer step; it is shown until the next main code
    LaunchErrorCodes CriticalErrorCodeMainRoutine() const { return criticalErrorCodeMainRoutine; }
    int ShownCode() const;                                  // that of a finer step while one runs
    const std::string& Report() const { return allDebug; }  // a line for each step

    // The console hands on a line one frame later.  For its listeners: the code that was shown when it was written.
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
