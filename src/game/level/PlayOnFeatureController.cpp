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

std::optional<PlayOnEntry> PlayOnFeatureController::TryGetPlayOnEntry() const {
    auto& entries = SettingsModel.playOnEntries;
    if (entries.empty()) return {};
    return entries[std::min(std::size_t(playOnsUsed), entries.size() - 1)];
}

std::optional<PlayOnEntry> PlayOnFeatureController::TryGetAdPlayOnEntry(bool isAdAvailable) const {
    auto& entries = SettingsModel.adPlayOnEntries;
    if (!isAdAvailable || playOnsUsed > 0 || adPlayOnsUsed > 0 || entries.empty()) return {};
    return entries.front();
}
