#pragma once
// How spawners learn what the level still needs of them, and rest when it needs no more.
#include "GridResolver.h"
#include "TokenSubObjectives.h"

// The tokens that an entity's TokenSubObjective names.
const RawTokenSubObjectiveData* TryGetSubObjective(const GridEntity& entity, const GridResolver& resolver);

// The first goal of these types that counts one of the tokens.
const GameObjective* FindObjectiveFor(const RawTokenSubObjectiveData& tokens, const GameObjectiveModel& objectives,
                                      std::initializer_list<ObjectiveType> types);

void DisableSpawners(std::vector<GridEntity> spawners, GridResolutionStage& stage);
void DisableSpawnerGroup(const GridEntity& spawner, GridResolutionStage& stage);  // all of its kind and sub-objective

// Whether something that is spawned in this stage will stand on the entity's cells.
bool IsSpawnedUpon(const GridEntity& entity, const GridResolutionStage& stage);
