#include "RegisterDebugMenuSystem.h"

#include "ConnectivityServicePage.h"
#include "CrashLoggingServicePage.h"
#include "DebugMenu.h"
#include "HapticsDebugPage.h"
#include "TimeServicePage.h"

void RegisterDebugMenuSystem(Types& types) {
    types.Add<ConnectivityServicePage>("Vantrel.DebugMenuSystem.ConnectivityServicePage");
    types.Add<CrashLoggingServicePage>("Vantrel.DebugMenuSystem.CrashLoggingServicePage");
    types.Add<HapticsDebugPage>("Vantrel.DebugMenuSystem.HapticsDebugPage");
    types.Add<DebugMenu>("Vantrel.DebugMenuSystem.DebugMenu");
    types.Add<DebugMenuPage>("Vantrel.DebugMenuSystem.DebugMenuPage");
    types.Add<TimeServicePage>("Vantrel.DebugMenuSystem.TimeServicePage");
}
