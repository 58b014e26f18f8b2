/*
 * Holds the adjustable numbers of the clans. The initial values apply until Describe, which ties
 * each number to its served name, lets a served block set them; the cost is checked after reading.
 */
#pragma once
#include "game/settings/models/RequireRange.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Cooldowns and time-outs are in seconds.  A served block replaces the shipped one whole: what it does not name is as
// usual.
struct ClanSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.clan-settings-model.v2";
    int unlockLevel = 0;
    // Four hours, 14400 seconds.
    int requestLivesCooldown = 4 * 60 * 60, maxRequestLivesContributors = 5;
    // Unlike the cooldowns, the second of these counts days.
    int fallbackServerValueMaxSizeOfClan = 50, fallbackServerValueMaxNumDaysAwayAllowedForLeader = 30;
    int clanCreationCost = 150;  // in coins
    int clanRequestCheckCooldown = 30, recommendedClansCacheTimeout = 300;
    int chatMaxItems = 150;
    int clanRequestGiftCooldown = 60;

    // Only a lower bound is given: a cost of 0, a clan for free, is within the range.
    void OnPostDeserialisation() override { RequireRange("clanCreationCost", clanCreationCost, 0); }
    // A new setting needs its line here too, or a served value for it is not read and the initial
    // one stays.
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
