#pragma once
// Turns what happened in a stage into progress towards the goals.
#include "game/board/resolution/GridResolver.h"

void EvaluateTokenSubObjectives(GridResolver& resolver, GridResolutionStage& stage);
void EvaluateObjectives(GridResolver& resolver, GridResolutionStage& stage);
void EvaluateTransitionObjectives(GridResolver& resolver, GridResolutionStage& stage);

// What a hit would bring the goals of the current stage further by.  An entity may come more than once.
std::vector<GridEntity> FindEntitiesToDamageForObjectives(const GridResolver& resolver);
