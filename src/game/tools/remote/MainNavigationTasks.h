#pragma once
#include "AutoplayController.h"

// The tasks that lead along the game's main road: from home into a level, through a won level, and back.
const std::vector<AutoplayTask>& MainNavigationTasks();
