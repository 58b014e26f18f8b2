/*
 * Holds the settings of the daily event: the dishes, the dialogue keys they share and the level
 * that unlocks them. Describe ties each member to the name under which it is read or written, and
 * the outer model passes its list of dishes on to their own Describe.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Count comes after the real days and serves as the value for none chosen.
ENUM(WeekDay, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday, Count);
// The order matters: ProcessDailyEventCollectionFlow takes whatever stands before WinLevel for a
// special collectible and flies it with another effect. A new type that should fly that way has to
// go before WinLevel.
ENUM(DailyEventCollectibleType, CreateLineBomb, CreateAreaBomb, CreateColorBomb, CreateDoubleLineBomb,
     CreateDoubleAreaBomb, CreateAreaLineBomb, CreateDoubleColorBomb, WinLevel, WinLevelFirstTry, MovesRemainingOnWin,
     WinLevel3Stars, Count);

// One day's dish, and what must be collected for it.
struct DailyEventSettings {
    // Until it is set this equals no real weekday.
    WeekDay day = WeekDay::Count;
    std::string dailyDishPrefab, dailyDishAtlas;
    std::vector<std::string> dailyDishSpriteNames;
    std::string buttonSprite, buttonInactiveSprite, collectibleSprite;
    DailyEventCollectibleType collectibleType = DailyEventCollectibleType::Count;
    int collectibleQuantity = 0;
    int rewardSetId = 0;  // in the pool of daily-event rewards
    std::string titleLocKey, infoLocKey, winStateLocKey, loseStateLocKey;
    std::vector<std::string> judgementDialogueKey;
    int recipeNumber = -1;

    void Describe(Fields& fields) {
        // The string is the key in the data, so a member may be renamed freely, but its string may
        // not.
        fields("day", day);
        fields("dailyDishPrefab", dailyDishPrefab);
        fields("dailyDishAtlas", dailyDishAtlas);
        fields("dailyDishSpriteNames", dailyDishSpriteNames);
        fields("buttonSprite", buttonSprite);
        fields("buttonInactiveSprite", buttonInactiveSprite);
        fields("collectibleSprite", collectibleSprite);
        fields("collectibleType", collectibleType);
        fields("collectibleQuantity", collectibleQuantity);
        fields("rewardSetId", rewardSetId);
        fields("titleLocKey", titleLocKey);
        fields("infoLocKey", infoLocKey);
        fields("winStateLocKey", winStateLocKey);
        fields("loseStateLocKey", loseStateLocKey);
        fields("judgementDialogueKey", judgementDialogueKey);
        fields("recipeNumber", recipeNumber);
    }
};

struct DailyEventSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.daily-event-settings-model.v2";
    std::vector<DailyEventSettings> eventData;  // one for each day of the week
    std::vector<std::string> winDialogueKeys, loseDialogueKeys;
    int unlockLevel = 0;

    void Describe(Fields& fields) override {
        fields("eventData", eventData);
        fields("winDialogueKeys", winDialogueKeys);
        fields("loseDialogueKeys", loseDialogueKeys);
        fields("unlockLevel", unlockLevel);
    }
};
