#pragma once
#include "game/board/model/GridIndex.h"

// Cells that one blow clears at different times: what falls into them waits until the last one is clear.
struct GravitySyncGroup {
    std::vector<GridIndex> allIndices, indicesNotYetCleared;
    float syncTime = 0;

    void AddExtraIndices(std::span<const GridIndex> cells) {
        allIndices.insert(allIndices.end(), cells.begin(), cells.end());
        for (GridIndex cell : cells)
            if (!Contains(indicesNotYetCleared, cell)) indicesNotYetCleared.push_back(cell);
    }
    void MarkGridIndicesCleared(std::span<const GridIndex> cells, float time) {
        for (GridIndex cell : cells)
            if (std::erase(indicesNotYetCleared, cell) > 0) syncTime = std::max(syncTime, time);
    }
    bool AllIndicesCleared() const { return indicesNotYetCleared.empty(); }
};
