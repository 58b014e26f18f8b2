#include "CollectShopData.h"

#include "game/economy/rewards/ItemCurrencyId.h"

RewardPayout CollectShopItemData::ToRewardPayout() const {
    return {.name = ItemId, .quantity = Quantity, .isGift = ItemId == ItemCurrencyId::Heart};
}

void CollectShopItemData::Describe(Fields& fields) {
    fields("ItemId", ItemId);
    fields("Price", Price);
    fields("Quantity", Quantity);
}

void ShopItemPack::Describe(Fields& fields) {
    fields("PackItems", PackItems);
    fields("RewardItems", RewardItems);
    fields("PackLevelSegmentation", PackLevelSegmentation);
}

void CollectShopData::Describe(Fields& fields) {
    fields("ShopItemPacks", ShopItemPacks);
    fields("CollectibleCurrencySettings", CollectibleCurrencySettings);
    fields("TimeToShowAdInMinutes", TimeToShowAdInMinutes);
    fields("InitialCurrencyAmount", InitialCurrencyAmount);
}

void CollectShopEventSaveData::Describe(Fields& fields) {
    fields("CurrencyBalance", CurrencyBalance);
    fields("PurchasedItems", PurchasedItems);
    fields("ReceivedReward", ReceivedReward);
    fields("LevelSegmentation", LevelSegmentation);
    fields("EventCompletedByPlayer", EventCompletedByPlayer);
    fields("AlreadyShowedEventStartedPopup", AlreadyShowedEventStartedPopup);
    fields("AlreadyShowedEventEndedPopup", AlreadyShowedEventEndedPopup);
    fields("NextAvailableDoubleUpAd", NextAvailableDoubleUpAd);
}
