// A chain that grows down the board.
#include "game/board/GridAction.h"

void AddChainSpawnerActions(GridActionTypes&) {}
