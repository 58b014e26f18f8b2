// The sections of the shared services.
#include "game/debug/popup/DebugSections.h"
#include "packages/DebugMenuSystem/pages/ConnectivityServicePage.h"
#include "packages/DebugMenuSystem/pages/HapticsDebugPage.h"

DEBUG_SECTION(ConnectivityService) { popup.AddPopupButton("STU Connectivity Service", AddConnectivityControls); }

DEBUG_SECTION(Haptics) { AddHapticsDebugControls(popup); }
