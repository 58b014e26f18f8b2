#pragma once
#include "game/records/ItemQuantity.h"
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// What a player gets who plays on after the last move.
struct PlayOnEntry {
    int cost = 0;  // in coins; 0: for watching an ad
    int extraMoves = 0;
    std::vector<ItemQuantity> boosts;  // put on the board

    void Describe(Fields& fields) {
        fields("cost", cost);
        fields("extraMoves", extraMoves);
        fields("boosts", boosts);
    }
};

struct PlayOnSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.play-on-settings-model.v2";
    std::vector<PlayOnEntry> playOnEntries;  // of the first play-on of a level, of the second ...
    std::vector<PlayOnEntry> adPlayOnEntries;
    float closeToWinningCompletionRate = 0;  // from here on the player is reminded of how near the goal is

    void OnPostDeserialisation() override {
        for (auto* entries : {&playOnEntries, &adPlayOnEntries})
            for (const PlayOnEntry& entry : *entries) {
                RequireRange("cost", entry.cost, 0);
                RequireRange("extraMoves", entry.extraMoves, 1, mostMovesOfBlock);
                for (const ItemQuantity& boost : entry.boosts)
                    RequireRange("quantity", boost.quantity, 0, mostBoostsOfBlock);
            }
    }
    void Describe(Fields& fields) override {
        fields("playOnEntries", playOnEntries);
        fields("adPlayOnEntries", adPlayOnEntries);
        fields("closeToWinningCompletionRate", closeToWinningCompletionRate);
    }
};
