/*
 * Forwards what levels ask of the social side to the profile manager and the player's clan.
 */
#pragma once
#include "PlayerProfileManager.h"
#include "game/level/services/ISocial.h"
#include "game/social/OwnClan.h"

// The player's profile and clan as levels see them.
struct SocialSideOfLevels : ISocial {
    // Both are kept by reference, so they must outlive this object.
    SocialSideOfLevels(PlayerProfileManager& profile, const OwnClan& clan) : profile(profile), clan(clan) {}
    void SyncProfile() override { profile.SyncValues(); }
    void UpdateTrophyValue() override { profile.SetTrophyValue(); }
    bool HasClanOrJoinRequest() const override { return clan.Current() || clan.hasJoinRequest; }
    void RefreshCurrentClan() override { clan.refresh(); }
    PlayerProfileManager& profile;
    const OwnClan& clan;
};
