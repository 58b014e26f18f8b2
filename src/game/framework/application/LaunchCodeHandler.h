#pragma once
#include "LaunchErrorCodes.h"

// Keeps the step that the start-up is at, and how long each one took.
class LaunchCodeHandler {
public:
    void Init() { SetCriticalErrorCode(LaunchErrorCodes::LaunchSceneAwake); }
    void SetCriticalErrorCode(LaunchErrorCodes code);
    LaunchErrorCodes CriticalErrorCodeMainRoutine() const { return criticalErrorCodeMainRoutine; }
    int ShownCode() const;                                  // that of a finer step while one runs
    const std::string& Report() const { return allDebug; }  // a line for each step

private:
    using Clock = std::chrono::steady_clock;
    LaunchErrorCodes criticalErrorCodeMainRoutine = LaunchErrorCodes::None;
    Clock::time_point started = Clock::now();
    std::int64_t lastMillis = 0;
    std::string allDebug;
};
