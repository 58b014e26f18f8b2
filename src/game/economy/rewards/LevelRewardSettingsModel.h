/*
 * Holds the settings that place the level rewards, with a range check on both once they have been
 * read. A cadence of 0 is within range, and RewardManager then finds no reward level at all.
 */
#pragma once
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct LevelRewardSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.level-reward-settings-model.v1";
    int unlockLevel = 0;
    int rewardCadence = 0;  // a reward every so many levels after unlockLevel

    void OnPostDeserialisation() override {
        RequireRange("unlockLevel", unlockLevel, 0, 1'000'000);
        RequireRange("rewardCadence", rewardCadence, 0, 1'000'000);
    }
    void Describe(Fields& fields) override {
        fields("unlockLevel", unlockLevel);
        fields("rewardCadence", rewardCadence);
    }
};
