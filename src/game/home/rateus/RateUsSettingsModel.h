/*
 * Holds the remotely set levels and cooldowns of the rating question, read by the names in
 * Describe.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// When the player is asked to rate the game.
struct RateUsSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.rate-us-settings-model.v3";
    // Compared with the last level won, so an entry of 20 applies once level 21 is reached.
    std::vector<int> FixedLevels;  // ascending
    int LevelInterval = 0;         // between further prompts
    int MinRateUsLevel = 0;
    // Counted from the moment of the answer; 0 lets the next due question through at once.
    int RateUsCooldownDeclined = 0, RateUsCooldownAccepted = 0;  // seconds
    bool IsSettingsOptionActive = true;

    void OnPostDeserialisation() override { std::ranges::sort(FixedLevels); }
    void Describe(Fields& fields) override {
        fields("FixedLevels", FixedLevels);
        fields("LevelInterval", LevelInterval);
        fields("MinRateUsLevel", MinRateUsLevel);
        fields("RateUsCooldownDeclined", RateUsCooldownDeclined);
        fields("RateUsCooldownAccepted", RateUsCooldownAccepted);
        fields("IsSettingsOptionActive", IsSettingsOptionActive);
    }
};
