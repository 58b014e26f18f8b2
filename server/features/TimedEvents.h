#pragma once
#include "server/World.h"

// The timed events that are offered to a player now, as the index of the content catalogue lists them.
Json ListedEvents(World& world, const std::string& player);
