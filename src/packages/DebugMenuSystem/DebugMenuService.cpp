/*
 * Keeps the debug menu in step with the remote settings and answers who may use the testers'
 * tools. OnRemoteSettingsUpdated stores the settings, which AreTestersToolsAllowed reads. Where a
 * password is required, the proof in the device's preferences is compared with one computed anew
 * from the current password, so a changed password makes the stored proof worthless without any
 * further step.
 */
#include "DebugMenuService.h"

#include "DebugMenu.h"
#include "base/Base64.h"
#include "engine/Engine.h"
#include "packages/BuildManager/Build.h"

#include <openssl/evp.h>

static constexpr auto debugPlayerKey = "Vantrel_Debug_Player", proofKey = "Vantrel_Debug_Player_Proof";

// Stands beside the flag, which anybody could write into the file.  Without a password there is none.
static std::string ProofOfPassword() {
    auto service = ServiceManager::Get<DebugMenuService>();
    if (!service || service->RemoteSettings().password.empty()) return "";
    const std::string text = proofKey + service->RemoteSettings().password;
    // The buffer has room for the longest digest. SHA-256 fills 32 bytes of it, and the rest is
    // cut off before encoding.
    std::string digest(EVP_MAX_MD_SIZE, 0);
    unsigned length = 0;
    if (!EVP_Digest(text.data(), text.size(), reinterpret_cast<unsigned char*>(digest.data()), &length, EVP_sha256(),
                    nullptr))
        return "";
    return ToBase64(digest.substr(0, length));
}

bool DebugMenuStorage::IsDebugPlayer() {
    const auto& preferences = Engine::Current().preferences;
    const std::string proof = ProofOfPassword();
    // Without a password the stored and the computed proof could both be empty and so equal; an
    // empty one is therefore refused before the comparison.
    return !proof.empty() && preferences.GetString(proofKey) == proof
           && EqualsIgnoringCase(preferences.GetString(debugPlayerKey), "True");
}

void DebugMenuStorage::SetIsDebugPlayer(bool value) {
    Engine::Current().preferences.Set(debugPlayerKey, TrueOrFalse(value));
    Engine::Current().preferences.Set(proofKey, value ? ProofOfPassword() : "");
}

bool AreTestersToolsAllowed() {
    if (!Build::IsProduction()) return true;
    auto service = ServiceManager::Get<DebugMenuService>();
    return service && service->RemoteSettings().enabled
           && (!service->RemoteSettings().passwordRequired || DebugMenuStorage::IsDebugPlayer());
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
    // Only embedded settings are loosened here. Settings from another source apply as they came,
    // even outside Production, and so can shut the menu there.
    if (isShippedBlock && !Build::IsProduction()) {
        remoteSettings.enabled = true;
        remoteSettings.passwordRequired = false;
    }
    // This also reaches a menu that is already open, and it erases the proof, so the password is
    // needed again after the menu is re-enabled.
    if (!remoteSettings.enabled) OnHideDebug();
}

void DebugMenuService::OnShowDebugMenu() { debugMenu->Show(); }

void DebugMenuService::CloseDebugMenu() { debugMenu->Close(); }

void DebugMenuService::OnHideDebug() {
    DebugMenuStorage::SetIsDebugPlayer(false);
    CloseDebugMenu();
}
