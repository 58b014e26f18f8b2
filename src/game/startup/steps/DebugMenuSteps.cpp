#include "game/framework/time/TimeUtils.h"
#include "game/startup/routine/Startup.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

STARTUP_STEP(AddDebugServices) {
    bool wereAllowed = AreTestersToolsAllowed();
    auto& service = startup.MakeService<DebugMenuService>(startup.LoadSettings<DebugMenuSettings>("DebugMenuSettings"));
    startup.Get<RemoteSettingsService>().Follow<DebugMenuOTASettings>(service);
    if (!wereAllowed) TimeUtils::RestoreDebugTimeOffsets();  // in Production a tester is not known before this step
}
