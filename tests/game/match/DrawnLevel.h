#pragma once
#include "../board/Drawing.h"
#include "game/match/LevelData.h"

// A level of 25 moves on a board drawn as in tests/game/board/cases; there "?" is a token of any colour, and new ones
// come in at the top.  The goal is to remove that many red ones.
RawLevelData DrawnLevel(const std::vector<std::string>& rows, int goal);

RawLevelData FullLevel();                     // 9 x 9 tokens, and a goal that is far away
RawLevelData RandomLevel(std::int64_t seed);  // with holes and some blockers
