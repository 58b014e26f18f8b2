#pragma once
// Where blockers that grow stand, and into which cells damage or a replacement lets them grow.
#include "game/board/resolution/GridResolutionStage.h"

// The entity's cells, then those that it spread to in this stage.
std::vector<GridIndex> FindAreaOfSpreadingEntity(const GridResolutionStage& stage, const GridEntity& entity);
std::vector<GridIndex> FindDamagedGridIndicesToSpread(const GridResolutionStage& stage, const GridEntity& entity);
std::vector<GridIndex> FindReplacedEntitiesToSpread(const GridResolutionStage& stage, const GridEntity& entity);
