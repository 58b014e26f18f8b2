/*
 * Reads a board from level data and trims it to the cells that its entities use. Crop goes over
 * tiles and tokens twice: first to find the box around them, then to shift each cell so that the
 * box starts at 0, 0. The size is checked between the two passes, so a board that is refused keeps
 * its cells unshifted.
 */
#include "RawGridData.h"

void RawGridData::Describe(Fields& fields) {
    fields("width", width);
    fields("height", height);
    fields("tiles", tiles).Required();
    fields("tokens", tokens).Required();
    fields("distributionSets", distributionSets).Required();
    fields("spawnerConfigurationSets", spawnerConfigurationSets).Required();
    fields("transitionObjectives", transitionObjectives);
    fields("defaultDistributionSet", defaultDistributionSet).Required();
    fields("gridBackground", gridBackground);
}

void RawGridData::Crop() {
    GridIndex least{INT_MAX, INT_MAX}, most{INT_MIN, INT_MIN};
    auto forEachEntity = [&](auto visit) {
        for (auto* list : {&tiles, &tokens})
            for (GridEntityData& entity : *list)
                visit(entity, fmt::format("{}[{}]", list == &tiles ? "tiles" : "tokens", &entity - &(*list)[0]));
    };
    forEachEntity([&](GridEntityData& entity, const std::string& place) {
        if (entity.GridIndices.empty()) throw DataError(place + ": gridIndices is missing");
        for (GridIndex cell : entity.GridIndices) {
            least = {std::min(least.x, cell.x), std::min(least.y, cell.y)};
            most = {std::max(most.x, cell.x), std::max(most.y, cell.y)};
        }
    });
    // Without entities the box still holds its starting extremes, so the size from the data stands
    // and is checked below.
    if (!tiles.empty() || !tokens.empty()) {
        // Both ends count: cells from x = 3 to x = 7 give a width of 5. The sum is done in long
        // long because the distance between two far cells can overflow an int.
        long long usedWidth = (long long)most.x - least.x + 1, usedHeight = (long long)most.y - least.y + 1;
        width = (int)std::min<long long>(usedWidth, INT_MAX);
        height = (int)std::min<long long>(usedHeight, INT_MAX);
    }
    if (width > mostCells || height > mostCells || width < 0 || height < 0)
        throw DataError(
            fmt::format("the board has {} x {} cells, more than {} x {}", width, height, mostCells, mostCells));
    forEachEntity([&](GridEntityData& entity, const std::string&) {
        for (GridIndex& cell : entity.GridIndices) cell = {cell.x - least.x, cell.y - least.y};
    });
}
