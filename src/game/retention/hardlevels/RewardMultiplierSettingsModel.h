/*
 * Remote settings for the extra coins of hard levels and for listing event extras on their tag.
 * With the defaults no level pays coins and no event is listed.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct RewardMultiplierSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.reward-multiplier-settings-model.v1";
    bool EnableEventsMultiplier = false;
    int CoinsPerHardLevel = 0, CoinsPerSuperHardLevel = 0;

    void Describe(Fields& fields) override {
        fields("EnableEventsMultiplier", EnableEventsMultiplier);
        fields("CoinsPerHardLevel", CoinsPerHardLevel);
        fields("CoinsPerSuperHardLevel", CoinsPerSuperHardLevel);
    }
};
