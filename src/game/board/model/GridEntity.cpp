/*
 * Works out which cells an entity blocks or touches, and compares descriptions of entities. The
 * results are computed from the cells on each call, so they follow the entity when it moves.
 */
#include "GridEntity.h"

GridIndexList GridEntity::BlockingIndices(const GridLayout& layout, bool includeOffGrid) const {
    GridIndexList cells;
    for (GridIndex cell : GridIndices)
        if (GridIndex blocked = cell + BlockingOffset(); includeOffGrid || layout.IsValidCoordinate(blocked))
            cells.push_back(blocked);
    return cells;
}

bool IsAdjacent(const GridEntity& entity, GridIndex cell) {
    return std::ranges::any_of(entity.GridIndices,
                               [&](GridIndex own) { return GridLayout::IsAdjacentGridIndex(own, cell); });
}

bool IsAdjacent(const GridEntity& a, const GridEntity& b) {
    return std::ranges::any_of(a.GridIndices, [&](GridIndex cell) { return IsAdjacent(b, cell); });
}

bool GridEntityData::Equals(const GridEntityData& other) const {
    if (TemplateID != other.TemplateID) return false;
    // A description without cells fits any place; one with cells needs the same list in the other.
    if (!GridIndices.empty() && GridIndices != other.GridIndices) return false;
    return std::ranges::all_of(Properties, [&](auto& property) {
        return std::ranges::find(other.Properties, property) != other.Properties.end();
    });
}

GridEntityData BuildEntityDataWithProperties(const GridEntity& entity, std::vector<GridEntityPropertyData> properties) {
    return {entity.GridEntityTemplateID, entity.GridIndices, std::move(properties)};
}
