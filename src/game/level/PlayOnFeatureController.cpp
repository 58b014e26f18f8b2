#include "PlayOnFeatureController.h"

void PlayOnEntry::Describe(Fields& fields) {
    fields("cost", cost);
    fields("extraMoves", extraMoves);
    fields("boosts", boosts);
}

void PlayOnSettingsModel::Describe(Fields& fields) {
    fields("playOnEntries", playOnEntries);
    fields("adPlayOnEntries", adPlayOnEntries);
    fields("closeToWinningCompletionRate", closeToWinningCompletionRate);
}

PlayOnFeatureController::PlayOnFeatureController(LevelRemoteSettings& remoteSettings,
                                                 std::function<bool()> isAdAvailable)
    : remoteSettings(remoteSettings),
      isAdAvailable(std::move(isAdAvailable)) {
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &PlayOnFeatureController::UpdateSettings);
    UpdateSettings();
}

void PlayOnFeatureController::UpdateSettings() {
    if (auto copy = remoteSettings.TryGetCopy<PlayOnSettingsModel>()) SettingsModel = std::move(*copy);
}

std::optional<PlayOnEntry> PlayOnFeatureController::TryGetPlayOnEntry() const {
    auto& entries = SettingsModel.playOnEntries;
    if (entries.empty()) return {};
    return entries[std::min(std::size_t(playOnsUsed), entries.size() - 1)];
}

std::optional<PlayOnEntry> PlayOnFeatureController::TryGetAdPlayOnEntry() const {
    auto& entries = SettingsModel.adPlayOnEntries;
    if (playOnsUsed > 0 || entries.empty() || adPlayOnsUsed > 0 || !isAdAvailable()) return {};
    return entries.front();
}
