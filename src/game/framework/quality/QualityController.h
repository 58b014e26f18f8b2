#pragma once
#include "base/Base.h"

// What a class of devices can bear.
struct QualitySettings {
    std::string name;
    bool isHD = true;
    bool shouldKeepAssetsCached = true, shouldPreLoadMainMenuTabs = false, shouldUnloadAssetsOnShellingOut = false;
};

class IQualitySettingsProvider : public Tracked {
public:
    Event<> OnRemoteSettingsUpdated;
    // The first entry that fits this device, the default where none does.  None: no settings have come yet.
    virtual std::optional<QualitySettings> FindForThisDevice() const = 0;
};

// Chooses between sharp pictures (HD) and such that need a quarter of the memory (SD).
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
