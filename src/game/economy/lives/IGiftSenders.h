#pragma once
#include "game/save/models/social/ServerPlayerProfile.h"

// What the inbox needs to know about the players who send gifts.
class IGiftSenders : public Tracked {
public:
    virtual bool IsMuted(const std::string& playerId) const = 0;
    virtual std::optional<ServerPlayerProfile> GetClanMemberProfile(const std::string& playerId) const = 0;
    virtual std::string RandomAvatarId() = 0;
};
