/*
 * Answers questions about a board without changing it. Some look through the entities on one cell
 * in the order in which the model lists them, others count or measure entities or compare their
 * descriptions. The pointers returned lead into the model, so they are good only as long as its
 * rows stay in place.
 */
#include "BoardQueries.h"

const GridEntity* TryGetContainedEntity(const GridEntityModel& model, const GridEntity& container) {
    static const Name boardTile = "BoardTile";
    for (const GridEntity& entity : model.At(container.Origin()))
        if (entity != container && entity.GridEntityTemplateID != boardTile) return &entity;
    return nullptr;
}

const GridEntity* FindEntityWithTemplateID(const GridEntityModel& model, GridIndex cell, Name templateID,
                                           std::span<const Name> notAutoRemovedTemplateIDs) {
    if (Contains(notAutoRemovedTemplateIDs, templateID)) return model.FindAt(cell, templateID);
    const GridEntity* topmost = nullptr;
    // There is no early exit: the last entity in the cell's list that passes is the topmost one.
    for (const GridEntity& entity : model.At(cell))
        if (!Contains(notAutoRemovedTemplateIDs, entity.GridEntityTemplateID)) topmost = &entity;
    return topmost;
}

GridBounds GetBoundsOfEntities(std::span<const GridEntity> entities) {
    // The first entity must exist, as its origin starts both corners. Cells (1,2) and (4,3) give
    // the origin (1,2), a width of 4 and a height of 2.
    GridIndex least = entities[0].Origin(), most = least;
    for (const GridEntity& entity : entities)
        for (GridIndex cell : entity.GridIndices) {
            least = {std::min(least.x, cell.x), std::min(least.y, cell.y)};
            most = {std::max(most.x, cell.x), std::max(most.y, cell.y)};
        }
    return {least, most.x - least.x + 1, most.y - least.y + 1};
}

std::vector<GridIndex> GetOuterIndices(const GridIndexList& cells, Direction edge) {
    std::vector<GridIndex> result(cells.begin(), cells.end());
    if (cells.empty() || (edge != Direction::Right && edge != Direction::Left)) return result;
    auto [left, right] = std::ranges::minmax(cells | std::views::transform(&GridIndex::x));
    int outermost = edge == Direction::Right ? right : left;
    // For cells with x of 2, 3 and 3, Right keeps the two at 3 and Left the one at 2.
    std::erase_if(result, [&](GridIndex cell) { return cell.x != outermost; });
    return result;
}

bool HasShuffleablableTokens(const GridEntityModel& model) {
    return !model.EntitiesWithRule(GridEntityRuleID::Shuffleable).empty();
}

int GetGridEntityCountOfEntityTypes(std::span<const GridEntityData> descriptions, const GridEntityModel& model) {
    int count = 0;
    for (const GridEntityData& description : descriptions)
        for (const GridEntity& entity : model.Entities()) count += MatchesEntity(description, entity, model);
    return count;
}

bool HaveIdenticalProperties(const GridEntityData& a, const GridEntityData& b) {
    // The test is one-sided: each property of a must be in b. A description a with {p} matches b
    // with {p, q}, but not the other way round, and an a without properties matches only a b
    // without any.
    return a.TemplateID == b.TemplateID && a.Properties.empty() == b.Properties.empty()
           && std::ranges::all_of(a.Properties, [&](auto& property) { return Contains(b.Properties, property); });
}
