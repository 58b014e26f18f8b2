#pragma once
// Deals the tokens of a board out anew over the cells that they stand on.
#include "GridResolver.h"

using ShuffledGridEntities = std::vector<std::pair<GridEntity, GridIndex>>;  // to where each goes; empty: no way found

// Leaves two of one colour beside each other.  Nothing is drawn when that cannot be.
ShuffledGridEntities TryGetShuffledGridEntitiesWithAtLeastOneMove(GridResolver& resolver);
ShuffledGridEntities TryGetShuffledGridEntities(GridResolver& resolver);
