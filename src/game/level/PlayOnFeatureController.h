#pragma once
#include "game/records/ItemQuantity.h"
#include "game/settings/LevelRemoteSettings.h"

// What a player gets who goes on after the last move.
struct PlayOnEntry {
    int cost = 0;  // in coins; 0: for watching an ad
    int extraMoves = 0;
    std::vector<ItemQuantity> boosts;  // put on the board
    void Describe(Fields& fields);
};

struct PlayOnSettingsModel {
    static constexpr auto key = "qj.play-on-settings-model.v2";
    std::vector<PlayOnEntry> playOnEntries;  // of the first play-on of a level, of the second ...
    std::vector<PlayOnEntry> adPlayOnEntries;
    float closeToWinningCompletionRate = 0;  // from here on the player is reminded of how near the goal is
    void Describe(Fields& fields);
};

// The offers to play on, and how many of them were taken in this level.
class PlayOnFeatureController : public Tracked {
public:
    PlayOnFeatureController(LevelRemoteSettings& remoteSettings, std::function<bool()> isAdAvailable);
    PlayOnSettingsModel SettingsModel;  // the last good one

    std::optional<PlayOnEntry> TryGetPlayOnEntry() const;    // beyond the last one it stays with that
    std::optional<PlayOnEntry> TryGetAdPlayOnEntry() const;  // once a level, before any is paid for
    void IncreasePlayOnsUsed(const PlayOnEntry& taken) { ++(taken.cost ? playOnsUsed : adPlayOnsUsed); }
    void ResetPlayOns() { playOnsUsed = adPlayOnsUsed = 0; }

private:
    void UpdateSettings();
    LevelRemoteSettings& remoteSettings;
    const std::function<bool()> isAdAvailable;
    int playOnsUsed = 0, adPlayOnsUsed = 0;
};
