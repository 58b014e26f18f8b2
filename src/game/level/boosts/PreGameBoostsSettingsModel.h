/*
 * Checks the pre-game boosts once they are read from the settings, then prepares them for use.
 */
#pragma once
#include "game/match/BoardBoosts.h"
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The boosts that are chosen before a level, with their prices.
struct PreGameBoostsSettingsModel : GameSettingsDataModel, PreGameBoostData {
    static constexpr auto key = "qj.pregame-boosts-settings-model.v1";

    void OnPostDeserialisation() override {
        // The checks come before Prepare, so it works on entries whose ranges were tested. Zero is
        // allowed for all three values; only the cost has no upper bound.
        for (const PreGameBoostEntityData& boost : PreGameBoostEntitiesData) {
            RequireRange("purchaseCost", boost.purchaseCost, 0);
            RequireRange("coinValue", boost.coinValue, 0, highestCoinValueOfBlock);
            RequireRange("purchaseQuantity", boost.purchaseQuantity, 0, mostBoostsOfBlock);
        }
        Prepare();
    }
    void Describe(Fields& fields) override { PreGameBoostData::Describe(fields); }
};
