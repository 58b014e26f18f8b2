/*
 * Checks the in-game boosts once they are read from the settings, then builds the grid actions
 * from them.
 */
#pragma once
#include "game/board/content/InGameBoosts.h"
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The boosts that are used in a level, with their prices and what they do.
struct InGameBoostsSettingsModel : GameSettingsDataModel, InGameBoostData {
    static constexpr auto key = "qj.ingame-boosts-settings-model.v1";

    void OnPostDeserialisation() override {
        // All entries are checked before BuildGridActions. A cost has only the lower bound 0; coin
        // value and quantity also have an upper one.
        for (const InGameBoostEntityData& boost : boostData) {
            RequireRange("purchaseCost", boost.purchaseCost, 0);
            RequireRange("coinValue", boost.coinValue, 0, highestCoinValueOfBlock);
            RequireRange("purchaseQuantity", boost.purchaseQuantity, 0, mostBoostsOfBlock);
        }
        BuildGridActions();
    }
    void Describe(Fields& fields) override { InGameBoostData::Describe(fields); }
};
