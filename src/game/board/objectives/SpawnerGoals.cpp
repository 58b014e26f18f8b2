/*
 * Works out how many tokens a goal still lacks, puts spawners to rest, and picks the place where
 * something spawned lands. An entity leads by its sub-objective to its tokens, these to the first
 * goal that counts one of them, and goal and tokens together to the number missing. What changes
 * is written to the stage: properties in its model, and an action that reports them.
 */
#include "SpawnerGoals.h"

#include "game/board/content/BoardContent.h"

const RawTokenSubObjectiveData* TryGetSubObjective(const GridEntity& entity, const GridResolver& resolver) {
    auto subID = resolver.CurrentResolutionStage().model.TryGetProperty(Property::TokenSubObjective, entity);
    // Null stands for two cases: the entity has no such property, or no loaded type has its id.
    return subID ? resolver.content->tokenSubObjectiveTypes.TryGetRawDataFromSubID(*subID) : nullptr;
}

const GameObjective* FindObjectiveFor(const RawTokenSubObjectiveData& tokens, const GameObjectiveModel& objectives,
                                      std::initializer_list<ObjectiveType> types) {
    for (const GameObjective& objective : objectives.Objectives)
        if (Contains(types, objective.Type)
            && std::ranges::any_of(objective.Entries(), [&](auto& entry) { return tokens.AnyMatches(entry); }))
            return &objective;
    return nullptr;
}

int CountMissing(const GameObjective& objective, const RawTokenSubObjectiveData& tokens,
                 const GridResolutionStage& stage, bool byProperties) {
    if (objective.IsMet()) return 0;
    // With a quota of 10, a progress of 4, three tokens on the board and one arriving, 2 are
    // missing. More tokens than needed would make this negative, hence the limit at 0.
    int missing = objective.Quota - objective.Progress - tokens.CountOn(stage.model);
    for (auto& spawn : stage.All<EntitySpawnData>())
        missing -= byProperties ? tokens.AnyMatches(spawn.entityData) : tokens.HasTemplate(spawn.entityData.TemplateID);
    return std::max(missing, 0);
}

void DisableSpawners(std::vector<GridEntity> spawners, GridResolutionStage& stage) {
    // The properties come first, because the list is moved into the action afterwards.
    for (const GridEntity& spawner : spawners)
        stage.model.SetProperty(Property::DisableInGameBoostTargetRule, spawner, true);
    stage.AddResolutionAction(DisableSpawnerActionData{std::move(spawners)});
}

void DisableSpawnerGroup(const GridEntity& spawner, GridResolutionStage& stage) {
    std::vector<GridEntity> group;
    // Without a sub-objective this is empty and equals that of others without one, so those of the
    // same template then form the group.
    auto subID = stage.model.TryGetProperty(Property::TokenSubObjective, spawner);
    for (const GridEntity& entity : stage.model.Entities())
        if (entity.GridEntityTemplateID == spawner.GridEntityTemplateID
            && stage.model.TryGetProperty(Property::TokenSubObjective, entity) == subID)
            group.push_back(entity);
    DisableSpawners(std::move(group), stage);
}

SpawnTarget DrawSpawnTarget(const std::vector<GridEntity>& candidates, GridResolutionStage& stage) {
    auto makesWay = [&](const GridEntity& entity) {
        return stage.model.HasRule(entity, GridEntityRuleID::ValidTokenSpawnTargetToReplace);
    };
    // There must be at least one candidate, as one is taken by its index.
    const GridEntity& drawn = candidates[stage.random.Next(0, (int)candidates.size())];
    if (makesWay(drawn)) return {drawn, drawn};
    // The drawn entity does not make way itself, so another on its origin cell may, provided that
    // it is a candidate as well.
    for (const GridEntity& entity : stage.model.At(drawn.Origin()))
        if (makesWay(entity) && Contains(candidates, entity)) return {drawn, entity};
    return {drawn, {}};
}

bool IsSpawnedUpon(const GridEntity& entity, const GridResolutionStage& stage) {
    for (auto& spawn : stage.All<EntitySpawnData>())
        for (GridIndex cell : spawn.entityData.GridIndices)
            if (Contains(entity.GridIndices, cell)) return true;
    return false;
}
