#pragma once
#include "GridEntityModel.h"

// Which one of some entities is on each cell; where several are, the last of them.
class MappedGridEntities {
public:
    explicit MappedGridEntities(const GridLayout& layout) : IndexedGridEntities(layout) {}

    const GridEntity* At(GridIndex cell) const { return IndexedGridEntities[cell]; }
    void Add(const GridEntity& entity, const GridIndexList& cells) {  // its own, or those that it blocks
        for (GridIndex cell : cells) IndexedGridEntities[cell] = &entity;
    }
    void Move(const GridEntity& entity, CoordinateOffset offset) {
        for (GridIndex cell : entity.GridIndices)
            if (auto*& there = IndexedGridEntities[cell]; there && *there == entity) there = nullptr;
        for (GridIndex cell : entity.GridIndices) IndexedGridEntities[cell + offset] = &entity;
    }

private:
    CellTable<const GridEntity*> IndexedGridEntities;
};
