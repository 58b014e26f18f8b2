/*
 * Picks the offer to play on from the remote settings and the counts of offers already taken. The
 * settings are copied at construction and again with each update, while the counts stay until
 * ResetPlayOns.
 */
#include "PlayOnFeatureController.h"

PlayOnFeatureController::PlayOnFeatureController(GlobalRemoteSettingsProvider& remoteSettings,
                                                 std::function<bool()> isAdAvailable)
    : remoteSettings(remoteSettings),
      isAdAvailable(std::move(isAdAvailable)) {
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &PlayOnFeatureController::UpdateSettings);
    UpdateSettings();
}

void PlayOnFeatureController::UpdateSettings() {
    SettingsModel = remoteSettings.GetDataModelCopy<PlayOnSettingsModel>();
}

std::optional<PlayOnEntry> PlayOnFeatureController::TryGetPlayOnEntry() const {
    auto& entries = SettingsModel.playOnEntries;
    if (entries.empty()) return {};
    // With three entries, counts of 0, 1 and 2 pick the first, second and third, and a count of 5
    // still picks the third. The empty list has to be ruled out before, or size() - 1 would wrap
    // around.
    return entries[std::min(std::size_t(playOnsUsed), entries.size() - 1)];
}

std::optional<PlayOnEntry> PlayOnFeatureController::TryGetAdPlayOnEntry() const {
    auto& entries = SettingsModel.adPlayOnEntries;
    // Availability is asked last, when nothing else rules the ad out.
    if (playOnsUsed > 0 || entries.empty() || adPlayOnsUsed > 0 || !isAdAvailable()) return {};
    return entries.front();
}
