#pragma once
#include "base/Base.h"

// The quality settings for one class of devices.
struct QualitySettings {
    std::string name;
    bool isHD = true;
    bool shouldKeepAssetsCached = true, shouldPreLoadMainMenuTabs = false, shouldUnloadAssetsOnShellingOut = false;
};

class IQualitySettingsProvider : public Tracked {
public:
    Event<> OnRemoteSettingsUpdated;
    // The first entry that matches this device, else the default.  Empty until the settings have arrived.
    virtual std::optional<QualitySettings> FindForThisDevice() const = 0;
};

// Chooses between high-resolution textures (HD) and those that need a quarter of the memory (SD).
class QualityController : public Tracked {
public:
    QualityController();
    void SetRemoteSettingsService(Ref<IQualitySettingsProvider> provider);
    const QualitySettings& CurrentSettings() const { return currentQualitySettings; }

    void SetQuality(bool isHD);             // a tester's choice, until the settings change
    std::string GetCurrentQuality() const;  // "SD" or "HD"

private:
    void OnRemoteSettingsUpdated();
    void UpdateCurrentQuality();
    Ref<IQualitySettingsProvider> remoteSettings;
    QualitySettings currentQualitySettings;
};
