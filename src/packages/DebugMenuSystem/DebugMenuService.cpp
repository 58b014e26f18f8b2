#include "DebugMenuService.h"

#include "DebugMenu.h"
#include "engine/Engine.h"
#include "packages/BuildManager/Build.h"

static constexpr auto debugPlayerKey = "Vantrel_Debug_Player";

bool DebugMenuStorage::IsDebugPlayer() {
    return EqualsIgnoringCase(Engine::Current().preferences.GetString(debugPlayerKey), "True");
}

void DebugMenuStorage::SetIsDebugPlayer(bool value) {
    Engine::Current().preferences.Set(debugPlayerKey, TrueOrFalse(value));
}

bool AreTestersToolsAllowed() {
    if (!Build::IsProduction()) return true;
    auto service = ServiceManager::Get<DebugMenuService>();
    return service && service->RemoteSettings().enabled && DebugMenuStorage::IsDebugPlayer();
}

DebugMenuService::DebugMenuService(const DebugMenuSettings& settings)
    : debugMenu(LoadScreen<DebugMenu>(settings.debugMenuPrefab, nullptr, false)) {
    debugMenu->Init(*this, settings);
}

DebugMenuService::~DebugMenuService() {
    if (debugMenu) debugMenu->Object().Destroy();
}

void DebugMenuService::OnRemoteSettingsUpdated(DebugMenuOTASettings settings) {
    remoteSettings = std::move(settings);
    const bool isShippedBlock = remoteSettings.header.DataSource == SettingsSource::Embedded;
    if (isShippedBlock && !Build::IsProduction()) {
        remoteSettings.enabled = true;
        remoteSettings.passwordRequired = false;
    }
    if (!remoteSettings.enabled) OnHideDebug();
}

void DebugMenuService::OnShowDebugMenu() { debugMenu->Show(); }

void DebugMenuService::CloseDebugMenu() { debugMenu->Close(); }

void DebugMenuService::OnHideDebug() {
    DebugMenuStorage::SetIsDebugPlayer(false);
    CloseDebugMenu();
}
