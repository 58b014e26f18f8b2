/*
 * Works out where a growing entity may spread within one stage. Its area is its own cells plus
 * those it has already spread to, and damage or a replacement counts when it meets that area or
 * comes from an entity standing in it. Results hold each cell once and may include cells of the
 * area itself.
 */
#include "SpreadingAreas.h"

template<class Cells> static bool Touches(const Cells& cells, const std::vector<GridIndex>& area) {
    return std::ranges::any_of(cells, [&](GridIndex cell) { return Contains(area, cell); });
}
// A source that is no longer in the model touches nothing.
static bool Touches(const GridResolutionStage& stage, NumericID entity, const std::vector<GridIndex>& area) {
    auto* found = stage.model.TryGet(entity);
    return found && Touches(found->GridIndices, area);
}
template<class Cells> static void AddEach(std::vector<GridIndex>& to, const Cells& cells) {
    for (GridIndex cell : cells)
        if (!Contains(to, cell)) to.push_back(cell);
}

std::vector<GridIndex> FindAreaOfSpreadingEntity(const GridResolutionStage& stage, const GridEntity& entity) {
    std::vector<GridIndex> area(entity.GridIndices.begin(), entity.GridIndices.end());
    for (auto& spread : stage.All<EntitySpreadData>())
        if (spread.sourceEntity == entity) area.push_back(spread.destinationIndex);
    return area;
}

// Damage with rays spreads along each ray, and other damage spreads over all its cells or none.
std::vector<GridIndex> FindDamagedGridIndicesToSpread(const GridResolutionStage& stage, const GridEntity& entity) {
    std::vector<GridIndex> area = FindAreaOfSpreadingEntity(stage, entity), result;
    for (auto& damage : stage.All<GridDamageData>()) {
        bool sourceTouches = Touches(stage, damage.sourceEntityID, area);
        for (const OrderedIndicesPair& ray : damage.orderedIndices) {
            // From a source in the area the whole ray counts, otherwise only the part from the
            // first area cell on: ray 0 1 2 3 4 with the area at 2 gives 2 3 4. A ray that misses
            // the area adds nothing.
            auto first = sourceTouches
                             ? ray.indices.begin()
                             : std::ranges::find_if(ray.indices, [&](GridIndex cell) { return Contains(area, cell); });
            AddEach(result, std::span(first, ray.indices.end()));
        }
        if (!damage.orderedIndices.empty()) continue;
        // An area effect must start inside the area; for other damage one shared cell is enough.
        bool isMet = damage.damageType == GridDamageType::AreaEffect ? Contains(area, damage.sourceGridIndex)
                                                                     : Touches(damage.damagedIndices, area);
        if (sourceTouches || isMet) AddEach(result, damage.damagedIndices);
    }
    return result;
}

// All cells of a replaced entity count, even if only the source of the replacement touches the
// area.
std::vector<GridIndex> FindReplacedEntitiesToSpread(const GridResolutionStage& stage, const GridEntity& entity) {
    std::vector<GridIndex> area = FindAreaOfSpreadingEntity(stage, entity), result;
    for (auto& transformed : stage.All<EntityTransformedData>())
        if (transformed.transformType == TransformType::ReplaceEntity
            && (Touches(transformed.entity.GridIndices, area) || Touches(stage, transformed.sourceEntityID, area)))
            AddEach(result, transformed.entity.GridIndices);
    return result;
}
