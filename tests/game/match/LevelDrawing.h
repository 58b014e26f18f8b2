#pragma once
// Levels as people draw them.  Boards and letters are those of tests/game/board/cases/README.md, but that new tokens
// come in at the top of every column, "?" is a token of any colour and "!" a chilli of any.  Above the board stand:
//   {"mode":{"type":"MoveCount","moves":20}}     any part of the level's file
//   goal RemoveEntities 20 R G                   without a number where the board tells it; +2 seconds against the
//   clock spawn R G B weight=9                         what comes in, and how often beside the others spawn D board=2
//   total=6 set=dishes           at most so many at once, in all; for spawners that name that set
#include "game/match/LevelData.h"

RawLevelData ReadLevelDrawing(const std::string& text);
std::string DrawLevel(const RawLevelData& level);
std::string PrintLevelFile(const RawLevelData& level);  // a column of the board in each line
