// Gravity directions, gaps, exits, cushions, leaps and rows that turn.
#include "game/board/GridAction.h"

void AddMovementActions(GridActionTypes&) {}
