#pragma once
#include "game/save/models/social/ServerPlayerProfile.h"

// The profile of another player, as that player's game wrote it: it may be anything.  What cannot be read costs only
// his name and face, and who he is comes from the server.
ServerPlayerProfile ReadOthersProfile(const Json& written, const std::string& playerId);
