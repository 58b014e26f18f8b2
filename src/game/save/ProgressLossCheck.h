#pragma once
#include "game/framework/LocalSaveData.h"

// How far the player had come, kept outside the save so that a save that has lost progress is noticed.
namespace LocalSaveData {
inline const Number ProgressLossCheckCurrentLevelIndex("PLC_CURRENT_LEVEL_INDEX");
inline const Number ProgressLossCheckCurrentLevelIndexAtSaveAttempt("PLC_CURRENT_LEVEL_INDEX_SAVE_ATTEMPT");
inline const Number ProgressLossCheckCurrentLevelIndexAtSaveCompleted("PLC_CURRENT_LEVEL_INDEX_SAVE_COMPLETED");
inline const Number ProgressLossCheckCurrentEocTrophies("PLC_CURRENT_EOC_TROPHIES");
inline const Number ProgressLossCheckCurrentEocTrophiesAtSaveAttempt("PLC_CURRENT_EOC_TROPHIES_SAVE_ATTEMPT");
inline const Number ProgressLossCheckCurrentEocTrophiesAtSaveCompleted("PLC_CURRENT_EOC_TROPHIES_SAVE_COMPLETED");

// Call it with the figures of the save once that is read.  It only logs.
void CheckForProgressLoss(std::int64_t levelIndex, std::optional<std::int64_t> eocTrophies);
}
