// How the records of a closed stage come true on the next one.
#include "GridResolver.h"
#include "game/board/rules/RuleInvocation.h"

static GridEntity Add(GridResolver& resolver, const GridEntityData& data) {
    GridEntityModel& model = resolver.CurrentResolutionStage().model;
    const GridEntity& added = model.AddEntity(resolver.CreateGridEntity(data.TemplateID, data.GridIndices));
    // The given properties are laid over those of the new entity before the copy is returned, so
    // the caller can keep it in its record.
    model.SetProperties(added, data.Properties);
    return added;
}

static void HandleMovedEntities(GridResolver& resolver, const GridResolutionStage& closed, GridEntityModel& model) {
    // These records hold offsets, not targets, so they are applied first, while the entities still
    // stand where the closed stage had them.
    for (auto& moved : closed.All<EntityMovementData>()) model.MoveEntity(moved.entity, moved.offset);
    for (auto& row : closed.All<FixedEntityGroupMovementData>())
        for (const GroupMovementData& group : row.movementGroups)
            for (const GridEntity& entity : group.Entities)
                model.MoveEntity(entity, group.DestinationIndex - group.StartIndex);
    // Runs after both kinds of movement, so the effects meet the entities at their new places.
    HandleOnMoveEffects(resolver);
}

static void HandleSpreadEntities(GridResolver& resolver, GridResolutionStage& closed, GridEntityModel& model) {
    for (auto& spread : closed.All<EntitySpreadData>()) {
        // The new entity gets the template of its source but none of its properties. It is written
        // back into the closed stage's record, which is why that stage is not const here.
        spread.destinationEntity =
            Add(resolver, {spread.sourceEntity.GridEntityTemplateID, {spread.destinationIndex}, {}});
        if (spread.existingTokenOnTarget) model.RemoveEntity(spread.existingTokenOnTarget);
    }
}

static void HandleObjectiveSpawnerEntities(GridResolver& resolver, GridResolutionStage& closed) {
    for (auto& spawn : closed.All<SpawnObjectiveTokenActionData>()) {
        const GridEntityData& data = spawn.spawnedEntityData;
        // The template name is put together from two parts: TemplateID "Token" with SpawnType
        // "Red" makes "TokenRed". The entity is created for the record alone and not added to the
        // model.
        std::string spawnType = data.TryGet(Property::SpawnType).value_or(Name()).ToText();
        spawn.spawnedEntity = resolver.CreateGridEntity(data.TemplateID.ToText() + spawnType, data.GridIndices);
    }
}

// Of several ceremonies the last one counts.
static void HandleShuffleCeremony(const GridResolutionStage& closed, GridEntityModel& model) {
    for (auto& ceremony : closed.All<EntityShuffleCeremonyData>()) {
        // Targets are cells, so the offset is taken from where the entity stands now. With targets
        // (3,1) and then (0,2), an entity at (1,1) moves by (2,0), then by (-3,1), and ends at
        // (0,2). One that has left the model is skipped.
        for (auto& [entity, target] : ceremony.shuffledEntities)
            if (auto* shuffled = model.TryGet(entity)) model.MoveEntity(entity, target - shuffled->Origin());
        model.RemoveEntity(ceremony.shuffleControllerEntity);
    }
}

void GridResolver::ApplyChangesToNewStage() {
    // The new stage must already be on the list, so that the closed one is second to last.
    GridResolutionStage& closed = *stages[stages.size() - 2];
    GridEntityModel& model = CurrentResolutionStage().model;
    auto replace = [&](auto& transform) {
        model.RemoveEntity(transform.originalEntity);
        transform.transformedEntity = Add(*this, transform.transformEntityData);
    };

    HandleMovedEntities(*this, closed, model);
    // Points reach the level when a stage closes, not when the action is recorded.
    for (auto& action : closed.ChronologicalActions())
        if (action->score) level.AddScore(*action->score);
    for (auto& transformed : closed.All<EntityTransformedData>())
        if (transformed.transformType == TransformType::UpdateProperty)
            model.SetProperties(transformed.entity, transformed.transformData.Properties);
        else
            model.TransformEntity(transformed.entity, transformed.transformData);
    // Removal comes after the property updates, so an entity that has both records ends up gone.
    // Spawns and spreads follow, so newcomers enter once the removed have left.
    for (auto& removed : closed.All<EntityRemovedData>()) model.RemoveEntity(removed.entity);
    for (auto& shrunk : closed.All<RemovedIndicesData>()) model.ShrinkEntity(shrunk.entity, shrunk.removedIndices);
    for (auto& spawn : closed.All<EntitySpawnData>()) spawn.entity = Add(*this, spawn.entityData);
    HandleSpreadEntities(*this, closed, model);
    HandleObjectiveSpawnerEntities(*this, closed);
    for (auto& hero : closed.All<EntityHeroMoveTransformData>()) replace(hero);
    for (auto& boosts : closed.All<EntityPreGameBoostTransformData>())
        for (auto& boost : boosts.transformDataList) replace(boost);
    HandleShuffleCeremony(closed, model);
}
