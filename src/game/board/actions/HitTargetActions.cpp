// An entity that leaves the board and strikes the best target.
#include "game/board/GridAction.h"

void AddHitTargetActions(GridActionTypes&) {}
