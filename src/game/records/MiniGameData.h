#pragma once
#include "RewardPayout.h"

ENUM(MinigameResult, Failed, WonBronze, WonSilver, WonGold);

// A timed level beside the main ones.
struct MiniGameData {
    std::string LevelId, Filename;
    int RequiredLevel = 0;  // of the main levels, at which it is offered
    std::string MinigameTitleLocalizationKey;
    std::vector<RewardPayout> Rewards;  // for bronze, silver and gold
    std::string StartPopupHeraldPrefab, LoadingScreenPrefabName;

    void Describe(Fields& fields) {
        fields("LevelId", LevelId);
        fields("Filename", Filename);
        fields("RequiredLevel", RequiredLevel);
        fields("MinigameTitleLocalizationKey", MinigameTitleLocalizationKey);
        fields("Rewards", Rewards);
        fields("StartPopupHeraldPrefab", StartPopupHeraldPrefab);
        fields("LoadingScreenPrefabName", LoadingScreenPrefabName);
    }
};
