#pragma once
#include "server/World.h"

// Logs a player in once more, beside his other sessions.  The result holds the four "session-..." members of an answer.
Json NewSession(World& world, const std::string& player);

std::optional<std::string> PlayerWithToken(World& world, const std::string& token);  // unless it has expired

// The made-up players that keep every list from being empty; the same ids in the same order in every world.
std::vector<std::string> SamplePlayers(World& world);
