#pragma once
#include "base/Base.h"

// What a player gets who goes on after the last move.
struct PlayOnEntry {
    int cost = 0;  // in coins; 0: for watching an ad
    int extraMoves = 0;
    struct Boost {
        std::string id;
        int quantity = 0;
        void Describe(Fields& fields) {
            fields("id", id);
            fields("quantity", quantity);
        }
    };
    std::vector<Boost> boosts;  // put on the board
    void Describe(Fields& fields);
};

struct PlayOnSettingsModel {
    std::vector<PlayOnEntry> playOnEntries;  // of the first play-on of a level, of the second ...
    std::vector<PlayOnEntry> adPlayOnEntries;
    float closeToWinningCompletionRate = 0;  // from here on the player is reminded of how near the goal is
    void Describe(Fields& fields);
};

// The offers to play on, and how many of them were taken in this level.
class PlayOnFeatureController {
public:
    PlayOnSettingsModel SettingsModel;

    std::optional<PlayOnEntry> TryGetPlayOnEntry() const;                      // beyond the last one it stays with that
    std::optional<PlayOnEntry> TryGetAdPlayOnEntry(bool isAdAvailable) const;  // once a level, before any is paid for
    void IncreasePlayOnsUsed(const PlayOnEntry& taken) { ++(taken.cost ? playOnsUsed : adPlayOnsUsed); }
    void ResetPlayOns() { playOnsUsed = adPlayOnsUsed = 0; }

private:
    int playOnsUsed = 0, adPlayOnsUsed = 0;
};
