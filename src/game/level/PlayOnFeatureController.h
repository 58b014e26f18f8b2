#pragma once
#include "PlayOnSettingsModel.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// The offers to play on, and how many of them were taken in this level.
class PlayOnFeatureController : public IMetaGameFeature {
public:
    PlayOnFeatureController(GlobalRemoteSettingsProvider& remoteSettings, std::function<bool()> isAdAvailable);
    PlayOnSettingsModel SettingsModel;

    std::optional<PlayOnEntry> TryGetPlayOnEntry() const;    // beyond the last one it stays with that
    std::optional<PlayOnEntry> TryGetAdPlayOnEntry() const;  // once a level, before any is paid for
    void IncreasePlayOnsUsed(const PlayOnEntry& taken) { ++(taken.cost ? playOnsUsed : adPlayOnsUsed); }
    void ResetPlayOns() { playOnsUsed = adPlayOnsUsed = 0; }

private:
    void UpdateSettings();
    GlobalRemoteSettingsProvider& remoteSettings;
    const std::function<bool()> isAdAvailable;
    int playOnsUsed = 0, adPlayOnsUsed = 0;
};
