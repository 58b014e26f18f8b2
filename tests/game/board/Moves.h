#pragma once
// Moves in the order in which a level plays them.
#include "game/board/resolution/ResolutionSteps.h"

void PlayTap(GridResolver& resolver, GridIndex cell);  // until nothing goes off any more
void Settle(GridResolver& resolver);                   // then things fall, and the move comes to its end
