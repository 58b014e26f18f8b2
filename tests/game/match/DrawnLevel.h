#pragma once
#include "game/match/LevelData.h"

// A level of 25 moves, its board drawn from the top row down: R B G Y O tokens, ? one of any colour, - * specials,
// # no cell.  New tokens come from above.  The goal is to remove that many red tokens.
RawLevelData DrawnLevel(const std::vector<std::string>& rows, int goal);

RawLevelData FullLevel();                     // 9 x 9 tokens, and a goal that is far away
RawLevelData RandomLevel(std::int64_t seed);  // with holes and some blockers
