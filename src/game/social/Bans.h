#pragma once
#include "packages/gamemanager/PlayerProfileModels.h"

ENUM(EBanInfoType, eCustomName, eChat, eReport);

// The ban that moderators have laid on the player, while it lasts.  It comes with his own profile from the server.
const BanModel* FindBan(EBanInfoType type);
bool AreBansKnown();  // that profile has come
