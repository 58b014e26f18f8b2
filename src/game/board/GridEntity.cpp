/*
 * Works out which cells an entity blocks, whether two entities touch, and whether one description
 * of an entity fits another.
 */
#include "GridEntity.h"

GridIndexList GridEntity::BlockingIndices(const GridLayout& layout, bool includeOffGrid) const {
    GridIndexList cells;
    for (GridIndex cell : GridIndices)
        if (GridIndex blocked = cell + BlockingOffset(); includeOffGrid || layout.IsValidCoordinate(blocked))
            cells.push_back(blocked);
    return cells;
}

bool IsAdjacent(const GridEntity& a, const GridEntity& b) {
    for (GridIndex cell : a.GridIndices)
        for (GridIndex other : b.GridIndices)
            if (GridLayout::IsAdjacentGridIndex(cell, other)) return true;
    return false;
}

// One-sided: empty cells here fit whatever cells the other has, and the other may have further
// properties, so a.Equals(b) does not imply b.Equals(a).
bool GridEntityData::Equals(const GridEntityData& other) const {
    if (TemplateID != other.TemplateID) return false;
    if (!GridIndices.empty() && GridIndices != other.GridIndices) return false;
    return std::ranges::all_of(Properties, [&](auto& property) {
        return std::ranges::find(other.Properties, property) != other.Properties.end();
    });
}
