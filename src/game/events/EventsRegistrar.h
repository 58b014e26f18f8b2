#pragma once
#include "SharedEvent.h"

// Each type of event has a row in either.
std::vector<LiveEventType> EventTypes(const EventSurroundings& game);
void RegisterEvents(Types& types);  // the classes that screens name
