#pragma once
#include "game/framework/LocalSaveData.h"

class GameDataModelProvider;

// How far the player had come, kept outside the save so that a save that has lost progress is noticed.
namespace LocalSaveData {
inline const Number ProgressLossCheckCurrentLevelIndex("PLC_CURRENT_LEVEL_INDEX");
inline const Number ProgressLossCheckCurrentLevelIndexAtSaveAttempt("PLC_CURRENT_LEVEL_INDEX_SAVE_ATTEMPT");
inline const Number ProgressLossCheckCurrentLevelIndexAtSaveCompleted("PLC_CURRENT_LEVEL_INDEX_SAVE_COMPLETED");
inline const Number ProgressLossCheckCurrentEocTrophies("PLC_CURRENT_EOC_TROPHIES");
inline const Number ProgressLossCheckCurrentEocTrophiesAtSaveAttempt("PLC_CURRENT_EOC_TROPHIES_SAVE_ATTEMPT");
inline const Number ProgressLossCheckCurrentEocTrophiesAtSaveCompleted("PLC_CURRENT_EOC_TROPHIES_SAVE_COMPLETED");
}

// Those figures, as the models have them at one moment.
struct ProgressMarks {
    std::int64_t levelIndex = 0;
    std::optional<std::int64_t> eocTrophies = {};

    static ProgressMarks Of(const GameDataModelProvider& models);
    void NoteSaveAttempt() const;
    void NoteSaveCompleted() const;
    void CheckForProgressLoss() const;  // once the save is read; it only logs
};
