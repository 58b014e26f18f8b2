#pragma once
#include "RawGridData.h"
#include "game/board/resolution/GridResolver.h"

// Makes a board playable from its record, which is cropped: entities, random colours, gaps, rules and gravity.  The
// level's generator draws the colours and goes on with the moves.  Throws DataError naming the place of a mistake.
std::unique_ptr<GridResolver> CreateGrid(std::shared_ptr<const BoardContent> content, const RawGridData& raw,
                                         const GameObjectiveModel& objectives, RandomNumberProvider& random,
                                         ILevel& level);
