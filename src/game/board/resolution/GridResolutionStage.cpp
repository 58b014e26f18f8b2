#include "GridResolutionStage.h"

void GridResolutionStage::File(std::unique_ptr<ResolutionAction> action) {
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

void GridResolutionStage::ResortChronologicalAction(const ResolutionAction& actionToMove,
                                                    const ResolutionAction& actionToMoveTo) {
    auto placeOf = [&](const ResolutionAction& action) {
        return std::ranges::find(chronological, &action, &std::unique_ptr<ResolutionAction>::get);
    };
    auto from = placeOf(actionToMove);
    if (from == chronological.end()) return;
    auto moved = std::move(*from);
    chronological.erase(from);
    auto target = placeOf(actionToMoveTo);
    chronological.insert(target == chronological.end() ? target : target + 1, std::move(moved));
}

bool GridResolutionStage::AnyEntitiesChanged() const {
    using enum ResolutionActionType;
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
