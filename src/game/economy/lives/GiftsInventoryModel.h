#pragma once
#include "game/records/Reward.h"
#include "game/save/BaseSaveDataModel.h"
#include "game/save/document/SaveJson.h"

// A gift that waits in the inbox.
struct GiftInventoryModel {
    std::string GiftID;
    std::string senderID = {}, senderName = {}, senderImage = {};
    std::string giftedItemID = {};  // "Heart"
    int giftedItemValue = 0;
    DateTime giftedDate = {};
    bool isLocal = false;  // granted by the game, and not sent by a player
    RewardType rewardType = RewardType::eAny;
    bool isNew = false;
    Json UnknownDataFields = {};

    void Describe(Fields& fields);
};

using GiftFulfilledDictionary = std::map<std::string, std::map<std::string, std::uint64_t>>;

// The player's inbox.  It remembers claims for eight days, so that a merge does not bring a claimed gift back.
struct GiftsInventoryModel : SaveDataModel<GiftsInventoryModel> {
    std::vector<GiftInventoryModel> Models;
    std::map<std::string, std::int64_t> ClaimedGifts;  // the time of each claim, by gift id
    GiftFulfilledDictionary GiftsFulfilled;            // only older builds fill it

    int GiftsInInbox() const { return int(Models.size()); }
    int GiftsInInboxFromOtherPlayers() const;

    GiftInventoryModel& GetOrCreate(const std::string& giftID);  // valid until the inbox changes
    void MarkGiftClaimed(std::string giftID);
    void ClaimAllPendingGifts();

    void Describe(Fields& fields) override;
    void AfterReading() override { RemoveClaimedGifts(); }
    MergeResult Merge(const GiftsInventoryModel& other);
    void Reset() override;

private:
    void RemoveClaimedGifts();
};
