#pragma once
// A board as level files describe it.
#include "game/board/rules/Spawners.h"

struct RawGridData {
    int width = 0, height = 0;
    std::vector<GridEntityData> tiles, tokens;  // placed in this order
    std::vector<GridEntityDistributionSetModel> distributionSets;
    std::vector<SpawnerConfigurationSetModel> spawnerConfigurationSets;
    std::vector<RawObjectiveData> transitionObjectives;
    Name defaultDistributionSet;  // draws what is "Random" on the board
    std::string gridBackground;

    static constexpr int mostCells = 64;  // along a side

    void Crop();  // to the cells that are used.  Throws DataError when they lie too far apart.
    void Describe(Fields& fields);
};
