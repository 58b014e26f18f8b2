#pragma once
#include "SharedEvent.h"

// All types of events that the game can run, one row for each.
std::vector<LiveEventType> EventTypes(const EventSurroundings& game);
