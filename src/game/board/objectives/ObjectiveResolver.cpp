/*
 * Advances the goals of a stage by the actions recorded in it. EvaluateObjectives makes an
 * Evaluation for each unmet goal, which scans the actions of the kinds that matter to its type,
 * changes the counters and adds claims; EvaluateTransitionObjectives counts by simpler rules of
 * its own. FindEntitiesToDamageForObjectives changes nothing and picks entities whose damage would
 * help the unmet goals. Whether a goal is met is asked before its scan, so one that is reached
 * midway still counts the rest of the stage.
 */
#include "ObjectiveResolver.h"

#include "SpawnerGoals.h"
#include "game/board/content/BoardContent.h"

namespace {
// Returns the first entry that matches, or null. The pointer leads into the entries of the goal
// and is good only as long as they live. TriggerSpecial passes another matcher to compare
// specials.
const GridEntityData* FindEntry(const GameObjective& objective, const GridEntity& entity, const GridEntityModel& model,
                                decltype(MatchesEntity) matches = MatchesEntity) {
    for (const GridEntityData& entry : objective.Entries())
        if (matches(entry, entity, model)) return &entry;
    return nullptr;
}

// One goal, and a stage that closes.
struct Evaluation {
    // These are references, so counting changes the goal inside the stage itself. An Evaluation
    // must not outlive them, and the list of goals must not be resized while one is in use.
    GameObjective& objective;
    GridResolutionStage& stage;
    const FrustrationFactorSettings& points;

    // Records a claim for one item but touches no counter; the callers have to change Progress or
    // RemainingItems themselves.
    void Claim(const GridEntity& entity, float time = 0, const GridEntity& source = {}, int syncKey = 0) {
        stage.AddResolutionAction(ClaimedObjectiveData{entity, objective.ID, 1, time, source}).SyncKey = syncKey;
    }
    void AddPoints(const GridEntity& entity) {
        // Takes the start value, not the present one: what is gone has earned all its points,
        // however little health it had left.
        objective.CurrentObjectivePoints += points.GetEntityObjectivePoints(entity, stage.model).start;
    }
    // A source that the model does not hold becomes a default entity, so the claim can still be
    // made.
    GridEntity Source(NumericID id) const {
        auto* source = stage.model.TryGet(id);
        return source ? *source : GridEntity();
    }

    // Claims what was removed and what was turned into something else, and calls for each.
    template<class Counted> void ClaimRemovals(Counted counted) {
        bool isCountdown = objective.Type == ObjectiveType::RemoveAllEntities;  // counts every change
        auto claim = [&](const GridEntity& entity, NumericID source, int syncKey) {
            if (!FindEntry(objective, entity, stage.model)) return;
            Claim(entity, objective.AdditionalTimeSeconds, Source(source), isCountdown ? 0 : syncKey);
            counted(entity);
        };
        for (auto& removed : stage.All<EntityRemovedData>())
            claim(removed.entity, removed.sourceEntityID, removed.SyncKey);
        // For types other than the countdown, an entity that keeps its template is still there to
        // be removed later, so claiming it now would count it twice.
        for (auto& transformed : stage.All<EntityTransformedData>())
            if (isCountdown || transformed.transformData.TemplateID != transformed.entity.GridEntityTemplateID)
                claim(transformed.entity, transformed.sourceEntityID, transformed.SyncKey);
    }

    void CollectProgressionObjective() {
        // Looks at the first entry alone, since Build cuts the list down to one for this type.
        for (auto& collected : stage.All<ProgressionObjectiveData>())
            if (MatchesEntity(objective.Entity(), collected.entity, stage.model)) {
                Claim(collected.entity);
                ++objective.Progress;
            }
    }

    void RemoveEntities() {
        ClaimRemovals([&](const GridEntity& entity) {
            // Nothing stops at the quota: 4 of 5 done and three more removals give 7.
            // QuantityMissing then returns 0 rather than -2.
            ++objective.Progress;
            AddPoints(entity);
        });
    }

    void RemoveAllEntities() {
        ClaimRemovals([&](const GridEntity& entity) {
            --objective.RemainingItems;
            AddPoints(entity);
        });
        // New arrivals offset removals within the same stage: with 2 left, 2 removed and 1
        // spawned, 1 remains and the goal is not met. The test yields true or false, so a spawn
        // adds at most 1, even if several entries equal it.
        for (auto& spawned : stage.All<EntitySpawnData>())
            objective.RemainingItems +=
                std::ranges::any_of(objective.Entries(), [&](auto& entry) { return entry.Equals(spawned.entityData); });
        for (auto& spread : stage.All<EntitySpreadData>())
            if (FindEntry(objective, spread.sourceEntity, stage.model)) {
                // A spread adds an item, so the countdown goes up. The mark holds a single ID; if
                // several countdown goals match, the last in the list stays.
                ++objective.RemainingItems;
                spread.isObjective = true;
                spread.objectiveID = objective.ID;
            }
    }

    void SpreadEntity() {
        // Each spread action counts as 1, regardless of how many cells the entity covers.
        for (auto& spread : stage.All<EntitySpreadData>())
            if (MatchesEntity(objective.Entity(), spread.sourceEntity, stage.model)) {
                ++objective.Progress;
                Claim(spread.sourceEntity);
            }
    }

    void UncoverObjectives() {
        // The entity that the goal names is not consulted here: every removed entity with the
        // Coverable rule counts.
        for (auto& removed : stage.All<EntityRemovedData>())
            if (stage.model.HasRule(removed.entity, GridEntityRuleID::Coverable)) {
                Claim(removed.entity);
                ++objective.Progress;
            }
    }

    void TriggerSpecial() {
        // Only removals count; a special that is transformed into something else does not, unlike
        // in ClaimRemovals.
        for (auto& removed : stage.All<EntityRemovedData>())
            if (FindEntry(objective, removed.entity, stage.model, MatchesEntitySpecials)) {
                Claim(removed.entity, 0, Source(removed.sourceEntityID), removed.SyncKey);
                ++objective.Progress;
                AddPoints(removed.entity);
            }
    }

    void CollectSpawnedTokens() {
        Name spawner;
        for (auto& spawned : stage.All<SpawnObjectiveTokenActionData>())
            if (std::ranges::any_of(objective.Entries(),
                                    [&](auto& entry) { return HasProperties(spawned.spawnedEntityData, entry); })) {
                // Remembers the last spawner that counted; the name stays empty when no token of
                // this stage did.
                spawner = spawned.spawnerEntity.GridEntityTemplateID;
                ++objective.Progress;
                objective.CurrentObjectivePoints += points.GetEntityObjectivePoints(spawned.spawnedEntityData);
            }
        // Spawners are switched off only by the stage that fills the quota. Against the clock
        // IsMet stays false, so they keep running.
        if (spawner.empty() || !objective.IsMet() || spawner == "MultiSingleColoredStaticBlocker") return;
        std::vector<GridEntity> spawners;
        // The matching spawners are copied out first, so the walk over the model is over before
        // DisableSpawners gets the stage.
        for (const GridEntity& entity : stage.model.Entities())
            if (entity.GridEntityTemplateID == spawner) spawners.push_back(entity);
        DisableSpawners(std::move(spawners), stage);
    }
    static bool HasProperties(const GridEntityData& entity, const GridEntityData& wanted) {
        // The wanted properties must all be present and equal; extra ones on the token do not
        // matter, the template is not compared, and an entry without properties accepts every
        // token.
        return std::ranges::all_of(wanted.Properties, [&](const GridEntityPropertyData& property) {
            auto* found = entity.Find(property.type);
            return found && *found == property;
        });
    }
};
}

void EvaluateObjectives(GridResolver& resolver, GridResolutionStage& stage) {
    for (GameObjective& objective : stage.objectives.Objectives) {
        // A met goal is left alone for good measure of its counters: a countdown that stands at 0
        // is not raised again by spawns of this stage.
        if (objective.IsMet()) continue;
        Evaluation evaluation{objective, stage, resolver.content->frustrationFactor};
        switch (objective.Type) {
        case ObjectiveType::CollectProgressionObjective: evaluation.CollectProgressionObjective(); break;
        case ObjectiveType::FindAllHiddenObjects: break;  // none is ever built
        case ObjectiveType::RemoveEntities: evaluation.RemoveEntities(); break;
        case ObjectiveType::RemoveAllEntities: evaluation.RemoveAllEntities(); break;
        case ObjectiveType::SpreadEntity: evaluation.SpreadEntity(); break;
        case ObjectiveType::UncoverObjectives: evaluation.UncoverObjectives(); break;
        case ObjectiveType::CollectSpawnedTokens: evaluation.CollectSpawnedTokens(); break;
        case ObjectiveType::TriggerSpecial: evaluation.TriggerSpecial(); break;
        // Never met, so it is scanned at every stage. The claims carry the additional time, and
        // the empty callback leaves the counters as they are.
        case ObjectiveType::TimeAttackScore: evaluation.ClaimRemovals([](auto&) {}); break;
        }
    }
}

// The goals that end a board claim nothing: the player does not see them.
void EvaluateTransitionObjectives(GridResolver& resolver, GridResolutionStage& stage) {
    for (GameObjective& objective : stage.transitionObjectives.Objectives) {
        if (objective.IsMet()) continue;
        Evaluation evaluation{objective, stage, resolver.content->frustrationFactor};
        if (objective.Type == ObjectiveType::SpreadEntity) {
            // Progress is set here, not raised: it becomes the number of cells of the spreading
            // entity, so one over 12 cells gives 12. With several matches the last one decides.
            for (auto& spread : stage.All<EntitySpreadData>())
                if (MatchesEntity(objective.Entity(), spread.sourceEntity, stage.model))
                    objective.Progress = spread.sourceEntity.GridIndices.size();
        } else if (objective.Type == ObjectiveType::RemoveEntities
                   || objective.Type == ObjectiveType::RemoveAllEntities)
            for (auto& removed : stage.All<EntityRemovedData>())
                if (FindEntry(objective, removed.entity, stage.model)) {
                    // Only removals move these counters; transformations and spawns are not looked
                    // at, unlike in Evaluation.
                    objective.Type == ObjectiveType::RemoveEntities ? ++objective.Progress : --objective.RemainingItems;
                    evaluation.AddPoints(removed.entity);
                }
    }
}

// ---- Targets ----

static std::vector<GridEntity> FindTargets(const GameObjective& objective, const GridEntityModel& model) {
    std::vector<GridEntity> targets;
    auto add = [&](auto isTarget) {
        for (const GridEntity& entity : model.Entities())
            if (isTarget(entity)) targets.push_back(entity);
    };
    // To uncover something the cover has to be hit, so the targets are the Covering entities, not
    // the ones beneath.
    if (objective.Type == ObjectiveType::UncoverObjectives)
        add([&](auto& entity) { return model.HasRule(entity, GridEntityRuleID::Covering); });
    else if (objective.Type == ObjectiveType::TriggerSpecial)
        add([&](auto& entity) { return FindEntry(objective, entity, model, MatchesEntitySpecials); });
    else
        add([&](auto& entity) { return FindEntry(objective, entity, model); });
    if (objective.Type != ObjectiveType::SpreadEntity || targets.empty()) return targets;

    // Must be a copy, because clear() below destroys the entity that these cells belong to. Only
    // the first match is used.
    const GridIndexList covered = targets.front().GridIndices;  // it grows into what is hit elsewhere
    targets.clear();
    add([&](auto& entity) {
        return model.HasRule(entity, GridEntityRuleID::Damageable)
               && std::ranges::none_of(entity.GridIndices, [&](GridIndex cell) { return Contains(covered, cell); });
    });
    return targets;
}

// What is to drop off the board is helped by a hit on what it lies on.
static const GridEntity* GetSecondaryObjectiveForDroppable(const GridEntity& entity, const GridResolver& resolver) {
    const GridResolutionStage& stage = resolver.CurrentResolutionStage();
    // An entity that does not drop is its own target.
    if (!stage.model.HasRule(entity, GridEntityRuleID::Droppable)) return &entity;
    std::optional<GridIndex> cell = entity.Origin();
    // As many steps as there are cells suffice for any path without a repeat: 81 on a board of 9
    // by 9.
    for (int steps = resolver.Layout.Width * resolver.Layout.Height; steps > 0; --steps) {  // it may fall in circles
        // Gravity is read anew at each cell, so the path can turn on its way.
        cell = resolver.Layout.TryGetAdjacentGridIndexInDirection(
            *cell, resolver.GravityModel.AllGravityData[*cell].gravityDirection);
        if (!cell) return nullptr;
        auto* damageable = stage.model.FindAt(*cell, GridEntityRuleID::Damageable);
        // The walk passes over a cell that also holds something droppable, and over a blocker that
        // is about to be removed anyway, where a hit would be wasted.
        if (damageable && !stage.model.FindAt(*cell, GridEntityRuleID::Droppable)
            && !stage.WillEntityBeRemoved(*damageable))
            return damageable;
    }
    return nullptr;
}

// Returns copies, in the order of the goals. An entity can appear more than once, for instance
// when two droppables rest above the same blocker or two goals want it.
std::vector<GridEntity> FindEntitiesToDamageForObjectives(const GridResolver& resolver) {
    std::vector<GridEntity> result;
    const GridResolutionStage& stage = resolver.CurrentResolutionStage();
    for (const GameObjective& objective : stage.objectives.Objectives) {
        if (objective.IsMet()) continue;
        for (const GridEntity& target : FindTargets(objective, stage.model))
            if (auto* entity = GetSecondaryObjectiveForDroppable(target, resolver)) result.push_back(*entity);
    }
    return result;
}
