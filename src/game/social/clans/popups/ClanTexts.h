#pragma once
#include "game/framework/text/LocalisationUtils.h"
#include "game/save/models/social/ServerPlayerProfile.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanBadgesData.h"
#include "packages/gamemanager/ClanModels.h"

// The names of clans and players as the screens show them, in labels with hasMarks="false": others have written them.
std::string ShownName(const ClanDataModel& clan);
std::string ShownName(const ServerPlayerProfile& player);          // muted and reported players have none
std::string ShownNameOrReason(const ServerPlayerProfile& player);  // tells those two apart
bool IsNameHidden(const ServerPlayerProfile& player);

std::string TextOfAccess(bool requiresApproval);  // "Open to all"
std::string TextOfSize(int members, int of);      // "12/50"
ClanDataModel SampleClan(int number = 0);         // for a popup that is shown outside a running game
ServerPlayerProfile SampleMember(int number = 0);
