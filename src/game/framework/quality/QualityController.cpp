/*
 * Brings the engine's HD flag into line with the settings found for this device, and saves the
 * level when that changes it. The default settings hold until a provider has an entry; later
 * updates from the provider replace them.
 */
#include "QualityController.h"

#include "engine/Engine.h"
#include "game/framework/LocalSaveData.h"

QualityController::QualityController() {
    if (LocalSaveData::CachedQualityLevel.Get() != int(Engine::Current().isHD)) UpdateCurrentQuality();
}

void QualityController::SetRemoteSettingsService(Ref<IQualitySettingsProvider> provider) {
    remoteSettings = provider;
    // Removed first, so that setting the same provider twice still leaves one subscription.
    provider->OnRemoteSettingsUpdated.Remove(this, &QualityController::OnRemoteSettingsUpdated);
    provider->OnRemoteSettingsUpdated.Add(this, &QualityController::OnRemoteSettingsUpdated);
    // The provider may have had its settings before we subscribed, and that event would not come
    // again.
    OnRemoteSettingsUpdated();
}

void QualityController::OnRemoteSettingsUpdated() {
    auto settings = remoteSettings->FindForThisDevice();
    if (!settings) return;
    currentQualitySettings = *settings;
    UpdateCurrentQuality();
}

void QualityController::UpdateCurrentQuality() {
    Engine& engine = Engine::Current();
    if (engine.isHD == currentQualitySettings.isHD) return;
    SetQuality(currentQualitySettings.isHD);
    LocalSaveData::CachedQualityLevel.Set(int(engine.isHD));
}

// Changes the flag alone; the saved level and the current settings stay as they are.
void QualityController::SetQuality(bool isHD) { Engine::Current().isHD = isHD; }

std::string QualityController::GetCurrentQuality() const { return Engine::Current().isHD ? "HD" : "SD"; }
