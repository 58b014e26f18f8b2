#pragma once
// The goals of a level, with how far they are.  Every stage has its own copy; definitions are shared.
#include "game/board/model/GridEntity.h"

ENUM(ObjectiveType, CollectProgressionObjective, FindAllHiddenObjects, RemoveEntities, RemoveAllEntities, SpreadEntity,
     UncoverObjectives, CollectSpawnedTokens, TriggerSpecial, TimeAttackScore);

constexpr bool IsRemoveEntitiesAlike(ObjectiveType type) {  // the goals that levels against the clock may have
    return type == ObjectiveType::RemoveEntities || type == ObjectiveType::CollectSpawnedTokens
           || type == ObjectiveType::TimeAttackScore;
}

struct GameObjective {
    NumericID ID;
    ObjectiveType Type{};
    std::shared_ptr<const std::vector<GridEntityData>> entries;  // never null; one of them counts
    int Quota = 0, Progress = 0;
    int ItemsToRemove = 0, RemainingItems = 0;  // of RemoveAllEntities, instead of the two above
    float CurrentObjectivePoints = 0;           // see ObjectivePoints.h
    float AdditionalTimeSeconds = 0;            // won by each that counts, in levels against the clock
    bool IsTimeAttack = false;                  // the timer decides the level: this is never met

    const std::vector<GridEntityData>& Entries() const { return *entries; }
    const GridEntityData& Entity() const { return entries->front(); }  // of those that name a single one
    bool IsMet() const;
    int QuantityMissing() const;
    void SetRemainingItems(int count) { ItemsToRemove = RemainingItems = count; }
    void ForceInstantComplete();
};

struct GameObjectiveModel {
    std::vector<GameObjective> Objectives;

    bool AllObjectivesMet() const { return std::ranges::all_of(Objectives, &GameObjective::IsMet); }
};

// A goal as level files hold it.
struct RawObjectiveData {
    ObjectiveType type{};
    Json data;
    void Describe(Fields& fields) {
        fields("type", type);
        fields("data", data);
    }
};

// Throws DataError naming the place of a mistake.
GameObjectiveModel BuildObjectiveModel(const std::vector<RawObjectiveData>& list, bool isTimeAttack);
