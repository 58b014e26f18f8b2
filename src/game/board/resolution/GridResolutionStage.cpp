/*
 * Keeps the records of a stage in two orders: a list by time that owns them, and a list for each
 * kind that points to the same objects. Shuffle flag and leap targets are derived while a record
 * is filed, so later questions need not walk through the whole stage.
 */
#include "GridResolutionStage.h"

void GridResolutionStage::File(std::unique_ptr<ResolutionAction> action) {
    // The plain pointer is taken before ownership moves on below; it stays good when the owning
    // list grows, because only the unique_ptrs are relocated.
    byType[int(action->ActionType)].push_back(action.get());
    if (auto* movement = action->As<EntityMovementData>()) NoteMovement(*movement);
    if (action->ActionType == ResolutionActionType::ShuffleCeremony) IsShuffleStage = true;
    chronological.push_back(std::move(action));
}

void GridResolutionStage::NoteMovement(const EntityMovementData& movement) {
    if (movement.cause == EntityMovementCause::Shuffle || movement.cause == EntityMovementCause::ShuffleSwirl)
        IsShuffleStage = true;
    if (movement.cause == EntityMovementCause::LeapTo)
        LeapTargets.push_back(movement.entity.Origin() + movement.offset);
}

bool GridResolutionStage::AnyEntitiesChanged() const {
    using enum ResolutionActionType;
    // Damage, matches and visibility are left out: they alone do not count as a change.
    constexpr ResolutionActionType changes[] = {
        CombineEntities,   MovedEntity,           RemovedEntity,   SpawnedEntity,   SpreadEntity,  TransformEntity,
        HeroMoveTransform, PreGameBoostTransform, ShuffleCeremony, FixedMovedGroup, RemovedIndices};
    return std::ranges::any_of(changes, [&](auto type) { return !byType[int(type)].empty(); });
}

bool GridResolutionStage::WillEntityBeRemoved(NumericID entity) const {
    return std::ranges::any_of(byType[int(ResolutionActionType::RemovedEntity)], [&](auto* removed) {
        return removed->template As<EntityRemovedData>()->entity.ID == entity;
    });
}
