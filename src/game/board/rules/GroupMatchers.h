#pragma once
// Groups of entities that touch each other, found on the current stage: tokens of one colour, or specials that combine.
#include "game/board/resolution/GridResolver.h"

using EntityGroup = std::vector<GridEntity>;  // in the order in which they were reached

std::optional<EntityGroup> FindMatchAt(const GridResolver& resolver, GridIndex cell);
std::optional<EntityGroup> FindCombinationAt(const GridResolver& resolver, GridIndex cell);

// All groups of a board.  Each entity is in one group at most.
std::vector<EntityGroup> FindMatches(const GridResolver& resolver);
std::vector<EntityGroup> FindCombinations(const GridResolver& resolver);

// Groups of which some member can be tapped.
std::vector<EntityGroup> GetValidPlayerMatchActions(const GridResolver& resolver);
bool AnyValidMovesAvailable(const GridResolver& resolver);
