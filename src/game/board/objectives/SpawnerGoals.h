#pragma once
// How spawners learn what the level still needs of them, and rest when it needs no more.
#include "TokenSubObjectives.h"
#include "game/board/resolution/GridResolver.h"

// The tokens that an entity's TokenSubObjective names.
const RawTokenSubObjectiveData* TryGetSubObjective(const GridEntity& entity, const GridResolver& resolver);

// The first goal of these types that counts one of the tokens.
const GameObjective* FindObjectiveFor(const RawTokenSubObjectiveData& tokens, const GameObjectiveModel& objectives,
                                      std::initializer_list<ObjectiveType> types);

// How many tokens it lacks beside those on the board and those that come there in this stage; the latter count by their
// template, or by their properties too.
int CountMissing(const GameObjective& objective, const RawTokenSubObjectiveData& tokens,
                 const GridResolutionStage& stage, bool byProperties);

void DisableSpawners(std::vector<GridEntity> spawners, GridResolutionStage& stage);
void DisableSpawnerGroup(const GridEntity& spawner, GridResolutionStage& stage);  // all of its kind and sub-objective

// Where on the board something lands that comes from elsewhere: one of the candidates is drawn.  What makes way for it
// may also stand with that one on its cell.
struct SpawnTarget {
    GridEntity drawn, replaced;  // replaced: none when it settles on what is there
    const GridEntity& Entity() const { return replaced ? replaced : drawn; }
};
SpawnTarget DrawSpawnTarget(const std::vector<GridEntity>& candidates, GridResolutionStage& stage);
bool IsSpawnedUpon(const GridEntity& entity, const GridResolutionStage& stage);  // something else lands there now
