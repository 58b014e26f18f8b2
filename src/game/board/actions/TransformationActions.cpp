// Turning entities into others, and the state of blockers.
#include "game/board/GridAction.h"

void AddTransformationActions(GridActionTypes&) {}
