#pragma once
#include "game/events/SharedEvent.h"

LiveEventType ChefLeagueType(const EventSurroundings& game);
void RegisterChefLeague(Types& types);  // the classes that its screens name
