#pragma once
#include "DebugMenuSettings.h"
#include "packages/services/ServiceManager.h"

class DebugMenu;

// Whether cheats, hold buttons and stored offsets may take effect: always outside Production, and in it only while the
// menu is enabled, and open to all or to this device's debug player.  Everything that testers alone may use asks here.
bool AreTestersToolsAllowed();

// The device remembers that the right password was typed on it, until there is another password.
namespace DebugMenuStorage {
bool IsDebugPlayer();
void SetIsDebugPlayer(bool value);
}

// Owns the debug menu, which survives every scene, and keeps it shut until the remote settings enable it.
class DebugMenuService : public IService {
public:
    explicit DebugMenuService(const DebugMenuSettings& settings);  // throws DataError for a mistake in the pages' list
    ~DebugMenuService() override;

    const DebugMenuOTASettings& RemoteSettings() const { return remoteSettings; }
    void OnRemoteSettingsUpdated(DebugMenuOTASettings settings);

    DebugMenu& Menu() const { return *debugMenu; }
    void OnShowDebugMenu();
    void CloseDebugMenu();
    void OnHideDebug();  // closes it, and asks for the password again next time

private:
    DebugMenuOTASettings remoteSettings;
    Ref<DebugMenu> debugMenu;
};
