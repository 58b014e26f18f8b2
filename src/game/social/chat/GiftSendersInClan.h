/*
 * Answers the inbox's questions about senders from the mute service, the current clan's members
 * and the profile manager. It only refers to the social services, so they must outlive it.
 */
#pragma once
#include "base/RandomNumberProvider.h"
#include "game/economy/lives/IGiftSenders.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/profanityfilterservice/MuteService.h"

// What the inbox of lives needs to know about their senders.
struct GiftSendersInClan : IGiftSenders {
    explicit GiftSendersInClan(const SocialServices& social) : social(social) {}
    bool IsMuted(const std::string& playerId) const override { return social.mutes->IsPlayerMuted(playerId); }
    // Gives a copy, which stays valid when the member list is replaced, or nothing for a sender
    // who is not in the current clan.
    std::optional<ServerPlayerProfile> GetClanMemberProfile(const std::string& playerId) const override {
        const ClanMember* member = FindClanMember(social.clans->CurrentClanMembers(), playerId);
        return member ? std::optional(member->Profile) : std::nullopt;
    }
    std::string RandomAvatarId() override {
        return social.profile->GetRandomServerPlayerProfile(RandomNumberProvider().Next(1, 10000)).icon;
    }
    const SocialServices& social;
};
