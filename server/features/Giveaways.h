#pragma once
#include "server/World.h"

// The prize draw of an event, from when a player first asks for it.  The event links to it.
Json OpenGiveaway(World& world, const std::string& id);
