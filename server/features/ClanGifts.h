#pragma once
#include "server/World.h"

// One member helps with a request for lives, which counts once.  Refused when the request is his own, or full.
void HelpWithLives(World& world, const std::string& request, const std::string& helper);
void SendLifeOf(World& world, const std::string& request, const std::string& helper);  // as a player's game does then
void AskForLives(World& world, const std::string& clan, const std::string& player);
