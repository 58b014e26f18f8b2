/*
 * Gives the remote settings monitor a page of its own, whose rows AddRemoteSettingsMonitor builds.
 */
#include "game/debug/cheats/RemoteSettingsMonitor.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class RemoteSettingsServiceDebugMenuPage : public DebugMenuPage {
    void OnPageOpened() override { AddRemoteSettingsMonitor(*this); }
};
DEBUG_PAGE(RemoteSettingsServiceDebugMenuPage);
