/*
 * Names the fields of the shop's data for reading, lists how each member of the player's record is
 * kept, and turns a shop item into a payout.
 */
#include "CollectShopData.h"

#include "game/economy/rewards/ItemCurrencyId.h"

RewardPayout CollectShopItemData::ToRewardPayout() const {
    // Only a heart is marked as a gift. The price is left out, since the event takes it off the
    // balance itself.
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

void CollectShopEventSaveData::List(RecordMembers& members) {
    // Not listed with Grows like the purchases, because the balance also falls when something is
    // bought.
    members.AddsUp("CurrencyBalance", CurrencyBalance);
    members.Grows("PurchasedItems", PurchasedItems);
    members.Grows("ReceivedReward", ReceivedReward);
    members.Grows("EventCompletedByPlayer", EventCompletedByPlayer);
    members.Grows("AlreadyShowedEventStartedPopup", AlreadyShowedEventStartedPopup);
    members.Grows("AlreadyShowedEventEndedPopup", AlreadyShowedEventEndedPopup);
    members.StaysHere("NextAvailableDoubleUpAd", NextAvailableDoubleUpAd);
    // Purchases are counted against the pack that this level picks, so the level is handed over
    // along with their number.
    members.BelongTo(LevelSegmentation, int(PurchasedItems.size()));
    members.Grows("LevelSegmentation", LevelSegmentation);
}
