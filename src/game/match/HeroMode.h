#pragma once
#include "game/board/resolution/GridResolver.h"

// After a win each move that is left turns a token into a special, as many as there are tokens, and all specials of the
// board are marked to go off.  Returns how many moves were used.
int AddHeroMoveActions(GridResolver& resolver, std::span<const Name> tokenIDsToSpawn, int movesRemaining);
