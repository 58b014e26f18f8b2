#pragma once
// Levels as people draw them.  Boards and letters are those of tests/game/board/cases/README.md; "?" is a token of any
// colour and "!" a chilli of any.  New tokens come in at the top of every column that has no spawner of its own, unless
// a spawner feeds the board from the side.  Above the board stand:
//   {"mode":{"type":"MoveCount","moves":20}}   any part of the level's file
//   goal RemoveEntities 20 R G                 without a number where the board tells it; "+2" adds seconds
//   spawn R G B weight=9                       what comes in, and how often beside the others
//   spawn M2 board=2 total=6 set=dishes        with health 2; at most so many at once, and in all; for that set
#include "game/match/LevelData.h"

RawLevelData ReadLevelDrawing(const std::string& text);
std::string DrawLevel(const RawLevelData& level);
std::string PrintLevelFile(const RawLevelData& level);  // a column of the board in each line
