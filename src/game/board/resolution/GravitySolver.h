#pragma once
#include "GravityModel.h"
#include "ResolutionRecords.h"
#include "base/RandomNumberProvider.h"
#include "game/board/model/GridEntityModel.h"

// One step of falling: the moves of all entities that can go on by one cell, or over a gap, in the order in which they
// were found.  Each opens its cell for the one behind it, so a whole column moves at once.  Where several could fall to
// one cell, chance decides.
std::vector<EntityMovementData> SolveGravity(GravityModel& gravity, const GridEntityModel& model,
                                             RandomNumberProvider& random);
