// The sections of the shared services.
#include "game/debug/popup/DebugSections.h"
#include "packages/DebugMenuSystem/pages/ConnectivityServicePage.h"
#include "packages/DebugMenuSystem/pages/HapticsDebugPage.h"

DEBUG_SECTION(ConnectivityService) {
    popup.AddButton("STU Connectivity Service", [] {
        auto monitor = DebugPopup::Create("Connectivity");
        AddConnectivityControls(*monitor);
        monitor->LaunchOver();
    });
}

DEBUG_SECTION(Haptics) { AddHapticsDebugControls(popup); }
