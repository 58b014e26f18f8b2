#pragma once
// What the server says of a collect shop, and what the event remembers of the player.
#include "game/match/LevelSeeding.h"
#include "game/records/RewardPayout.h"
#include "packages/EventService/EventRecord.h"

struct CollectShopItemData {
    std::string ItemId;
    int Price = 0, Quantity = 0;

    RewardPayout ToRewardPayout() const;
    void Describe(Fields& fields);
};

struct ShopItemPack {
    std::vector<CollectShopItemData> PackItems;
    std::vector<CollectShopItemData> RewardItems;  // for whoever has bought them all
    int PackLevelSegmentation = -1;                // from this level of the player on
    void Describe(Fields& fields);
};

struct CollectShopData {
    std::vector<ShopItemPack> ShopItemPacks;
    ::CollectibleCurrencySettings CollectibleCurrencySettings;
    int TimeToShowAdInMinutes = 0;  // between two offers to double what a level has brought
    int InitialCurrencyAmount = 0;
    void Describe(Fields& fields);
};

struct CollectShopEventSaveData : EventRecord {
    static constexpr auto Name = "CollectShopEventSaveData";
    static constexpr int NotBegun = -1;  // as LevelSegmentation
    int CurrencyBalance = 0;
    std::vector<std::string> PurchasedItems;
    bool ReceivedReward = false;
    int LevelSegmentation = NotBegun;  // the level that chooses the pack
    bool EventCompletedByPlayer = false;
    bool AlreadyShowedEventStartedPopup = false, AlreadyShowedEventEndedPopup = false;
    DateTime NextAvailableDoubleUpAd;
    void List(RecordMembers& members) override;
};
