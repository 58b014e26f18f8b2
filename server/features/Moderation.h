#pragma once
#include "server/World.h"

Json DecisionsAbout(World& world, const std::string& player);  // by the members of his profile that tell him of them
bool IsBannedFrom(World& world, const std::string& player, const std::string& what);  // "chat", "report"
