#include "game/debug/log/OnScreenConsoleUtils.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/startup/routine/Startup.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"
#include "packages/TimeService/TimeService.h"

// In Production a tester is not known before the debug menu exists, so the earlier steps have left these out.
static void RestoreTestersChoices(TimeService& time) {
    time.timeOffsetHandler.Load(*time.Store());
    TimeUtils::RestoreDebugTimeOffsets();
    Project().OnScreenConsoleUtils->RestoreOnScreenConsole();
}

STARTUP_STEP(AddDebugServices) {
    bool wereAllowed = AreTestersToolsAllowed();
    auto& service = startup.MakeService<DebugMenuService>(startup.LoadSettings<DebugMenuSettings>("DebugMenuSettings"));
    startup.Get<RemoteSettingsService>().Follow<DebugMenuOTASettings>(service);
    if (!wereAllowed && AreTestersToolsAllowed()) RestoreTestersChoices(startup.Get<TimeService>());
}
