#pragma once
#include "game/audio/AudioDispatcher.h"
#include "game/board/content/RawGridData.h"

// The sounds of all that stands on the boards of a level, or may come there.
std::vector<LoadStrategyData> LevelMechanics2AudioMechanics(const std::vector<RawGridData>& grids, bool isTutorial);
