#pragma once
#include "game/save/models/social/ServerPlayerProfile.h"
#include "packages/gamemanager/ClanModels.h"

// A member of any clan.
struct ClanMember {
    std::string PlayerId, ClanId;
    std::string AssignmentId;     // of the membership: leaders name a member by it
    ServerPlayerProfile Profile;  // its gmId is the PlayerId
    bool IsClanOwner = false, IsLocalPlayer = false;
    bool IsFirstClan = false;
    std::int64_t JoinedAt = 0;  // in seconds since 1970
    int WeeklyHelps = 0;
};
using ClanMembers = std::vector<ClanMember>;

// Best first: by levels, then player level, then helps of this week, then by name.
ClanMembers ReadClanMembers(const std::vector<ClanAssignmentDataModel>& assignments, const std::string& localPlayer);
const ClanMember* FindClanMember(const ClanMembers& members, const std::string& playerId);  // null without one
