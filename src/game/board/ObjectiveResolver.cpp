/*
 * Defines two evaluation steps that leave resolver and stage unchanged.
 */
#include "ObjectiveResolver.h"

void EvaluateObjectives(GridResolver&, GridResolutionStage&) {}
void EvaluateTransitionObjectives(GridResolver&, GridResolutionStage&) {}
