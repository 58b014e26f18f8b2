#pragma once
#include "ItemQuantity.h"

ENUM(MinigameResult, Failed, WonBronze, WonSilver, WonGold);

struct MiniGameData {
    std::string LevelId, Filename;
    int RequiredLevel = 0;
    std::string MinigameTitleLocalizationKey;
    std::vector<ItemQuantity> Rewards;  // for bronze, silver and gold
    std::string StartPopupHeraldPrefab, LoadingScreenPrefabName;
};
