/*
 * Turns the records of a resolved board stage into event progress. The BoardCounts functions build
 * counters that scan removals, spawns and transformations and report each find with an amount and
 * a cell. EventObjectiveTracker gives its counter a callback that adds the amount to a running sum
 * and attaches an action to the stage, so that the find can be shown. The sum waits in the tracker
 * until SubmitProgressToEvent passes it on.
 */
#include "ObjectiveTrackers.h"

#include "game/events/SharedEvent.h"

// ---- What can be counted ----

static bool IsCleared(EntityRemovalCause cause) {
    using enum EntityRemovalCause;
    // TokensOf ignores a removal whose cause is not listed, so a new cause counts for nothing
    // until it is added here.
    static constexpr EntityRemovalCause causes[] = {Removed,
                                                    DirectDamageReceived,
                                                    AreaDamageReceived,
                                                    DestroyedByLeap,
                                                    ReplacedByRotarySpawner,
                                                    DestroyedByChainSpawner,
                                                    ReplacedBySpawnedToken};
    return std::ranges::find(causes, cause) != std::end(causes);
}

// What the player matches directly comes to one number, at the cell that was tapped.
CountOnBoard BoardCounts::TokensOf(Name colour) {
    // The colour is captured by value, because the returned function outlives this call. Empty
    // entities and those of other templates are turned down before their colour is looked up.
    return [colour](const GridResolutionStage& stage, const FoundOnBoard& found) {
        auto isWanted = [&](const GridEntity& entity) {
            return entity && (entity.GridEntityTemplateID == "Token" || entity.GridEntityTemplateID == "ChangingToken")
                   && stage.model.TryGetProperty(Property::MatchCategory, entity) == colour;
        };
        // Direct hits are gathered into one find, and other removals are reported singly at their
        // own cells. If a tap clears five wanted tokens and an area hit two more, there are two
        // finds of 1 and then one of 5, in all 7.
        int matched = 0;
        GridIndex tapped;
        for (const auto& removed : stage.All<EntityRemovedData>()) {
            if (!IsCleared(removed.RemovalCause) || !isWanted(removed.entity)) continue;
            if (removed.RemovalCause == EntityRemovalCause::DirectDamageReceived)
                ++matched, tapped = removed.SourceIndex;
            else
                found(1, removed.entity.Origin());
        }
        // Without this test a stage with no direct match would report 0 at a default cell, and the
        // tracker would attach an action for it.
        if (matched > 0) found(matched, tapped);
        // Replaced tokens are judged by what stood there before the change, not by what they
        // become.
        for (const auto& boost : stage.All<EntityPreGameBoostTransformData>())
            for (const auto& change : boost.transformDataList)
                if (isWanted(change.originalEntity)) found(1, change.originalEntity.Origin());
        for (const auto& change : stage.All<EntityTransformedData>())
            if (change.transformType == TransformType::ReplaceEntity && isWanted(change.entity))
                found(1, change.entity.Origin());
        for (const auto& change : stage.All<EntityHeroMoveTransformData>())
            if (isWanted(change.originalEntity)) found(1, change.originalEntity.Origin());
    };
}

// Here a change is judged by what it makes, the reverse of TokensOf.
CountOnBoard BoardCounts::CreatedRockets() {
    return [](const GridResolutionStage& stage, const FoundOnBoard& found) {
        // Built once, on the first run, and only read afterwards, so all counters can share it.
        static const std::set<std::string> rockets = {"SpecialLineBomb", "SpecialLineVerticalBomb",
                                                      "SpecialLineHorizontalBomb", "VolatileLineVerticalBomb",
                                                      "VolatileLineHorizontalBomb"};
        auto isRocket = [&](const GridEntityData& made) { return rockets.contains(made.TemplateID.ToText()); };
        for (const auto& spawned : stage.All<EntitySpawnData>()) {
            using enum EntitySpawnContext;
            // Rockets spawned in a context other than these three are not counted.
            const auto context = spawned.SpawnContext;
            const bool isByPlayer =
                context == CombinedWithAdjacent || context == PlayerMatch || context == RotarySpawner;
            // A spawn without cells still counts and is reported at a default cell; one with
            // several is reported at the first.
            if (isByPlayer && isRocket(spawned.entityData))
                found(1, spawned.entityData.GridIndices.empty() ? GridIndex() : spawned.entityData.GridIndices.front());
        }
        for (const auto& change : stage.All<EntityTransformedData>())
            if (change.transformType == TransformType::ReplaceEntity && isRocket(change.transformData))
                found(1, change.entity.Origin());
        for (const auto& boost : stage.All<EntityPreGameBoostTransformData>())
            for (const auto& change : boost.transformDataList)
                if (isRocket(change.transformEntityData)) found(1, change.originalEntity.Origin());
        for (const auto& change : stage.All<EntityHeroMoveTransformData>())
            if (isRocket(change.transformEntityData)) found(1, change.originalEntity.Origin());
    };
}

// ---- Counting ----

EventObjectiveTracker::EventObjectiveTracker(Ref<SharedEvent> event, BoardObjective given)
    : Event(event),
      objective(std::move(given)),
      end(objective.countsWholeLevel ? std::chrono::steady_clock::time_point::max()
                                     : std::chrono::steady_clock::now() + (event->EndTime - event->Now())) {}

// The end was fixed on the steady clock when the tracker was made, so changing the device's time
// does not move it: with 600 seconds left then, stages resolved more than 600 seconds later add
// neither count nor action. For an objective that counts the whole level the end is the greatest
// time there is, and the test does not stop it.
void EventObjectiveTracker::TrackProgress(GridResolutionStage& stage, LevelAccountData&) {
    if (std::chrono::steady_clock::now() > end) return;
    // The action shows the amount of this find, not the sum so far. It carries a pointer to the
    // tracker, which must therefore live until the action has been handled.
    objective.count(stage, [&](int amount, GridIndex cell) {
        totalProgress += amount;
        stage.AddResolutionAction(
            ClaimedEventObjectiveData{.Event = this, .ValueToPresent = amount, .GridIndices = {cell}});
    });
}

// Hands over everything since the last reset, also when that is 0, and leaves the sum unchanged.
void EventObjectiveTracker::SubmitProgressToEvent() {
    if (Event) Event->SubmitObjectiveProgress(totalProgress);
}
