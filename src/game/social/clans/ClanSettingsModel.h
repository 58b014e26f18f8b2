#pragma once
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Cooldowns and time-outs are in seconds.
struct ClanSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.clan-settings-model.v2";
    int unlockLevel = 0;
    int requestLivesCooldown = 0, maxRequestLivesContributors = 0;
    int fallbackServerValueMaxSizeOfClan = 0, fallbackServerValueMaxNumDaysAwayAllowedForLeader = 0;
    int clanCreationCost = 0;  // in coins
    int clanRequestCheckCooldown = 0, recommendedClansCacheTimeout = 0;
    int chatMaxItems = 0;
    int clanRequestGiftCooldown = 0;

    void OnPostDeserialisation() override { RequireRange("clanCreationCost", clanCreationCost, 0); }
    void Describe(Fields& fields) override {
        fields("unlockLevel", unlockLevel);
        fields("requestLivesCooldown", requestLivesCooldown);
        fields("maxRequestLivesContributors", maxRequestLivesContributors);
        fields("fallbackServerValueMaxSizeOfClan", fallbackServerValueMaxSizeOfClan);
        fields("fallbackServerValueMaxNumDaysAwayAllowedForLeader", fallbackServerValueMaxNumDaysAwayAllowedForLeader);
        fields("clanCreationCost", clanCreationCost);
        fields("clanRequestCheckCooldown", clanRequestCheckCooldown);
        fields("recommendedClansCacheTimeout", recommendedClansCacheTimeout);
        fields("chatMaxItems", chatMaxItems);
        fields("clanRequestGiftCooldown", clanRequestGiftCooldown);
    }
};
