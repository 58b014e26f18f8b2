/*
 * Makes the debug menu service, lets it follow its remote settings, and restores the testers' time
 * offsets and console if their tools were not allowed when the step began.
 */
#include "game/debug/log/OnScreenConsoleUtils.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/startup/routine/Startup.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

STARTUP_STEP(AddDebugServices) {
    // Read first, because the lines below can change the answer.
    bool wereAllowed = AreTestersToolsAllowed();
    auto& service = startup.MakeService<DebugMenuService>(startup.LoadSettings<DebugMenuSettings>("DebugMenuSettings"));
    startup.Get<RemoteSettingsService>().Follow<DebugMenuOTASettings>(service);
    if (wereAllowed) return;
    // In Production a tester is not known before this step.
    TimeUtils::RestoreDebugTimeOffsets();
    Project().OnScreenConsoleUtils->RestoreOnScreenConsole();
}
