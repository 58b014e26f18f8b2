/*
 * Holds the remotely tunable numbers for how lives grow back and what a refill costs, with
 * defaults and a range check after loading.
 */
#pragma once
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct LivesSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.lives-settings-model.v1";
    // One life every half hour by default.
    std::int64_t secondsPerLife = 1800;
    std::int64_t lengthOfInfiniteLivesSeconds = 0;
    int livesRefillCost = 100;  // in coins
    int softMaxLives = 5;       // up to here lives regenerate

    void OnPostDeserialisation() override {
        // RegenerateLives divides by this value, so zero must not get through. A refill may be
        // free, but the soft maximum needs at least one life.
        RequireRange("secondsPerLife", secondsPerLife, 1);
        RequireRange("livesRefillCost", livesRefillCost, 0);
        RequireRange("softMaxLives", softMaxLives, 1);
    }
    void Describe(Fields& fields) override {
        fields("secondsPerLife", secondsPerLife);
        fields("lengthOfInfiniteLivesSeconds", lengthOfInfiniteLivesSeconds);
        fields("livesRefillCost", livesRefillCost);
        fields("softMaxLives", softMaxLives);
    }
};
