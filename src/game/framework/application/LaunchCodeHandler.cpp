/*
 * Keeps a code for the main step and a finer one for a sub-step, and shows the finer one unless it
 * is -1. A new main code resets the finer one and adds a line with the times to the report.
 */
#include "LaunchCodeHandler.h"

#include "game/framework/Refs.h"

void LaunchCodeHandler::SetCriticalErrorCode(LaunchErrorCodes code) {
    Project().ErrorCode_PreGameManagerInitialiseAsync = -1;
    auto millis = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - started).count();
    allDebug +=
        fmt::format("Main Launch Sequence, {} => {}, time since start {}, elapsed millis {}, "
                    "millis for this part {} \n",
                    criticalErrorCodeMainRoutine, code, MainLoop::Current().realTime, millis, millis - lastMillis);
    // Set only after the report line, which needs the old code and the old time.
    criticalErrorCodeMainRoutine = code;
    lastMillis = millis;
    PostCodeBehindLoggedLines();
}

void LaunchCodeHandler::SetSharedTechCode(LaunchErrorCodes code) {
    Project().ErrorCode_PreGameManagerInitialiseAsync = int(code);
    PostCodeBehindLoggedLines();
}

// The main loop keeps the order of posted work, and the console posts its lines there.
void LaunchCodeHandler::PostCodeBehindLoggedLines() {
    // The code is captured now, as a later step may have changed it by the time this runs.
    MainLoop::Current().Post([self = Ref(this), code = ShownCode()] {
        if (self) self->codeOfLoggedLine = code;
    });
}

int LaunchCodeHandler::ShownCode() const {
    int finer = Project().ErrorCode_PreGameManagerInitialiseAsync;
    return finer != -1 ? finer : int(criticalErrorCodeMainRoutine);
}
