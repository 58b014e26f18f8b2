#pragma once
#include "game/match/LevelData.h"

class SceneObject;

// Shows that a level is hard: pictures that have a "-hard" version take that.
void ApplyDifficultyTheme(SceneObject& screen, LevelSelectionUI difficulty);
