/*
 * Finds which neighbouring cells hold entities of the same match category and gathers cells into
 * maps. GridConnections is built first, from the whole set; both grouping functions then hand
 * lists of cells to MapOf, which cuts the matching part out of it. GroupByConnections follows the
 * links from cell to cell, whereas GroupByCategory ignores distance and uses the links just to
 * fill in the maps.
 */
#include "GridConnections.h"

GridConnections::GridConnections(const GridEntitySet& set, const GridLayout& layout, const GridEntityModel& model)
    : entities(layout),
      connections(layout) {
    // All entities have to be entered before any neighbours are compared, or a link to a later
    // entity would be missed.
    for (const GridEntity* entity : set) entities.Add(*entity, entity->GridIndices);
    auto isAlike = [&](const GridEntity& entity, const GridEntity* other) {
        return other
               && model.GetProperty(Property::MatchCategory, entity)
                      == model.GetProperty(Property::MatchCategory, *other);
    };
    for (const GridEntity* entity : set)
        for (GridIndex cell : entity->GridIndices)
            for (Direction direction : {Direction::Right, Direction::Up}) {  // the neighbour sets the inverse ones
                // Looking right and up meets each neighbouring pair once, from its left or lower
                // cell. If (2,3) and (3,3) are alike, the visit to (2,3) sets Right there and the
                // inverse on (3,3).
                auto neighbour = layout.TryGetAdjacentGridIndexInDirection(cell, direction);
                if (!neighbour || !isAlike(*entity, entities.At(*neighbour))) continue;
                connections[cell].Set(direction);
                connections[*neighbour].Set(GridLayout::InverseDirection(direction));
            }
}

static ConnectionMap MapOf(const std::vector<GridIndex>& cells, const GridConnections& connections,
                           const GridEntityModel& model) {
    // There must be at least one cell, since minmax has no result for an empty range and the
    // category is read from the first cell.
    auto [left, right] = std::ranges::minmax(cells | std::views::transform(&GridIndex::x));
    auto [bottom, top] = std::ranges::minmax(cells | std::views::transform(&GridIndex::y));
    const int width = right - left + 1, height = top - bottom + 1;
    ConnectionMap map{.origin = {left, bottom},
                      .category = model.GetProperty(Property::MatchCategory, *connections.Entities().At(cells[0])),
                      .connections = CellTable<ConnectionData>(GridLayout(width, height)),
                      .count = int(cells.size()),
                      .width = width,
                      .height = height};
    // The table starts at the corner of the box. For cells (2,3), (3,3) and (3,4) the origin is
    // (2,3), the box is 2 x 2, and (3,4) is stored at (1,1).
    for (GridIndex cell : cells) map.connections[cell - CoordinateOffset{left, bottom}] = connections.At(cell);
    return map;
}

std::vector<ConnectionMap> GroupByConnections(const GridEntitySet& entities, const GridLayout& layout,
                                              const GridEntityModel& model) {
    const GridConnections connections(entities, layout, model);
    CellTable<char> isGrouped(layout);
    std::vector<ConnectionMap> maps;
    for (GridIndex first : layout.GridIndices()) {
        std::vector<GridIndex> group;
        auto collect = [&](this auto& self, GridIndex cell) -> void {
            // Marking the cell on entry ends the recursion where links lead back, and keeps a cell
            // out of a second group. The links were set between cells of the layout, so following
            // them stays on the board.
            if (std::exchange(isGrouped[cell], true)) return;
            group.push_back(cell);
            for (Direction direction : GridLayout::AdjacencyDirections)
                if (connections.At(cell).Get(direction))
                    self(cell + GridLayout::GetCoordinateOffsetFromDirection(direction));
        };
        // A cell without any link starts no group, so an entity on a single cell with no like
        // neighbour appears in none of the maps.
        if (connections.At(first).Data()) collect(first);
        if (!group.empty()) maps.push_back(MapOf(group, connections, model));
    }
    return maps;
}

std::vector<ConnectionMap> GroupByCategory(const GridEntitySet& entities, const GridLayout& layout,
                                           const GridEntityModel& model) {
    // A list of pairs, and not a map, keeps the categories in the order in which they are met.
    std::vector<std::pair<Name, std::vector<GridIndex>>> groups;
    for (const GridEntity* entity : entities) {
        const Name category = model.GetProperty(Property::MatchCategory, *entity);
        auto group = std::ranges::find(groups, category, &decltype(groups)::value_type::first);
        // Inserting may move the list's storage, so the iterator is replaced by the one that
        // insert returns.
        if (group == groups.end()) group = groups.insert(group, {category, {}});
        for (GridIndex cell : entity->GridIndices) group->second.push_back(cell);
    }
    const GridConnections connections(entities, layout, model);
    std::vector<ConnectionMap> maps;
    for (auto& [category, cells] : groups) maps.push_back(MapOf(cells, connections, model));
    return maps;
}
