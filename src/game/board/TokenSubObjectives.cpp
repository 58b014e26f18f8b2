#include "ObjectiveResolver.h"

void EvaluateTokenSubObjectives(GridResolver&, GridResolutionStage&) {}
