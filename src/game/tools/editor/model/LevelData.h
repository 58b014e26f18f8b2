#pragma once
#include "GridData.h"
#include "game/match/LevelData.h"

// The level that is being edited: a plain value, so that an undo frame is just a copy.  What nobody changes goes back
// into the file as it came, objectives included.  It always has a board.
struct LevelData {
    explicit LevelData(RawLevelData raw);  // throws DataError
    RawLevelData ToRaw() const;

    RawLevelData record;  // everything but the boards
    std::vector<GridData> Grids;
    int CurrentGridIndex = 0;

    GridData& CurrentGrid() { return Grids.at(std::size_t(CurrentGridIndex)); }
    const GridData& CurrentGrid() const { return Grids.at(std::size_t(CurrentGridIndex)); }
    LossConditionType LossCondition() const { return record.mode.LossCondition(); }
};

// The text of a level's file.
std::string SerializeLevel(const RawLevelData& level);
