#pragma once
#include "game/mascot/dialogue/DialogueData.h"
#include "game/match/LevelData.h"

// An offer of the side map's shop: lives for coins.
struct SideMapShopItemData {
    int PriceCoins = 0, Quantity = 0;
    void Describe(Fields& fields) {
        fields("PriceCoins", PriceCoins);
        fields("Quantity", Quantity);
    }
};

// Lives for an advert.
struct SideMapAdShopItemData {
    SideMapShopItemData ItemData;  // without a price
    int AdCooldownSeconds = 0;
    void Describe(Fields& fields) {
        fields("ItemData", ItemData);
        fields("AdCooldownSeconds", AdCooldownSeconds);
    }
};

// The document that comes with a side map: its levels, places, words and offers.  Numbers of levels count from 0.
struct SideMapEventData {
    std::vector<RawLevelData> Levels;
    std::vector<SideMapShopItemData> ShopItems;
    std::optional<SideMapAdShopItemData> AdShopItem;
    std::map<std::string, std::string> SideMapEnvironments;   // the place from that level on
    std::map<std::string, std::string> MilestoneDialogueIds;  // said once when the player reaches that level
    std::vector<DialogueGroupData> DialogueGroups;

    void Describe(Fields& fields) {
        fields("Levels", Levels).Required();
        fields("ShopItems", ShopItems);
        fields("AdShopItem", AdShopItem);
        fields("SideMapEnvironments", SideMapEnvironments).Required();
        fields("MilestoneDialogueIds", MilestoneDialogueIds);
        fields("DialogueGroups", DialogueGroups);
    }
};
