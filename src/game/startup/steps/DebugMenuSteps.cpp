#include "game/framework/time/TimeUtils.h"
#include "game/startup/SettingsStandIn.h"
#include "game/startup/routine/Startup.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

STARTUP_STEP(AddDebugServices) {
    bool wereAllowed = AreTestersToolsAllowed();
    auto& service = startup.MakeService<DebugMenuService>(startup.LoadSettings<DebugMenuSettings>("DebugMenuSettings"));
    service.OnRemoteSettingsUpdated(startup.Get<SettingsStandIn>().GetCopy<DebugMenuOTASettings>());
    if (!wereAllowed) TimeUtils::RestoreDebugTimeOffsets();  // in Production a tester is not known before this step
}
