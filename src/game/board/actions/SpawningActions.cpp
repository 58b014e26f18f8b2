// Spawners that put tokens on the board or send them to the goals.
#include "game/board/GridAction.h"

void AddSpawningActions(GridActionTypes&) {}
