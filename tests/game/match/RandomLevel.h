#pragma once
#include "game/match/LevelData.h"

// A board of tokens, some blockers and holes, with goals; the same for the same seed.
RawLevelData RandomLevel(std::int64_t seed);

RawLevelData FullLevel();  // 9 x 9 tokens of five colours, and a goal that is far away
