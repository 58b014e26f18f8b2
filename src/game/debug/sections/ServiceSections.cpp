// The sections of the shared services.
#include "game/debug/cheats/ContentCatalogMonitor.h"
#include "game/debug/cheats/DownloadCheats.h"
#include "game/debug/cheats/RemoteSettingsMonitor.h"
#include "game/debug/popup/DebugSections.h"
#include "packages/DebugMenuSystem/pages/ConnectivityServicePage.h"
#include "packages/DebugMenuSystem/pages/HapticsDebugPage.h"

// This section and the next open the same monitor under different captions, so a change to
// AddRemoteSettingsMonitor shows in both.
DEBUG_SECTION(RemoteSettings) { popup.AddPopupButton("STU Remote Settings", AddRemoteSettingsMonitor); }

DEBUG_SECTION(RemoteSettingsService) { popup.AddPopupButton("STU Remote Settings Service", AddRemoteSettingsMonitor); }

DEBUG_SECTION(ContentEngine) { popup.AddPopupButton("STU Content Engine", AddContentCatalogMonitor); }

DEBUG_SECTION(DLC) { popup.AddPopupButton("STU DLC", AddDownloads); }

DEBUG_SECTION(ConnectivityService) { popup.AddPopupButton("STU Connectivity Service", AddConnectivityControls); }

// Unlike the sections above, this one adds its controls straight to the popup instead of opening
// another.
DEBUG_SECTION(Haptics) { AddHapticsDebugControls(popup); }
