#pragma once
#include "MappedGridEntities.h"

using GridEntitySet = std::vector<const GridEntity*>;  // of one model, which must outlive what is made of it

// Of each cell, the directions in which its neighbour holds another entity, or more of the same one, of the same match
// category.  Two without a category are alike, too.
class GridConnections {
public:
    GridConnections(const GridEntitySet& entities, const GridLayout& layout, const GridEntityModel& model);

    const MappedGridEntities& Entities() const { return entities; }
    ConnectionData At(GridIndex cell) const { return connections[cell]; }

private:
    MappedGridEntities entities;
    CellTable<ConnectionData> connections;
};

// Some cells that belong together, with the smallest box around them.
struct ConnectionMap {
    GridIndex origin;                       // the lower left corner of the box
    Name category;                          // none: ""
    CellTable<ConnectionData> connections;  // from the origin
    int count, width, height;               // a cell counts once for each entity of the group on it
};

std::vector<ConnectionMap> GroupByConnections(const GridEntitySet& entities, const GridLayout& layout,
                                              const GridEntityModel& model);
// All entities of a category, wherever they stand, in the order in which the categories are first met.
std::vector<ConnectionMap> GroupByCategory(const GridEntitySet& entities, const GridLayout& layout,
                                           const GridEntityModel& model);
