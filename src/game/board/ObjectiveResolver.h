#pragma once
// Turns what happened in a stage into progress towards the goals.
#include "GridResolver.h"

void EvaluateTokenSubObjectives(GridResolver& resolver, GridResolutionStage& stage);
void EvaluateObjectives(GridResolver& resolver, GridResolutionStage& stage);
void EvaluateTransitionObjectives(GridResolver& resolver, GridResolutionStage& stage);
