#pragma once
#include "game/records/RewardPayout.h"
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/EventService/EventRecord.h"

struct BingoEventSaveData : EventRecord {
    static constexpr auto Name = "BingoEventSaveData";
    std::vector<int> CollectedNumbers;  // called and shown, on the card or not, and the free one in its middle
    std::vector<int> CallingNumbers;    // of a batch, yet to be called
    std::vector<int> CompletedButUnclaimedPatterns, ClaimedPatterns;  // by their places, from 1
    bool ReceivedReward = false;                                      // read by nobody
    int LevelSegmentation = 0;                                        // the same
    bool EventCompletedByPlayer = false;
    bool AlreadyShowedEventStartedPopup = false, AlreadyShowedEventEndedPopup = false, AlreadyShowedLastChance = false;
    DateTime NextAvailableAd;
    std::string CachedSegmentID;
    int BingoBoardRngSeed = -1;                          // below 0: there is no card yet
    int AvailableCurrencyInShop = 0, PurchasesMade = 0;  // the latter on this device
    DateTime NextAvailableShopRestock;
    bool UseOldBoardGenerationMethod = true;  // for the seeds of saves that don't know this field
    std::map<int, bool> RewardUnlockedWasBackup;
    void List(RecordMembers& members) override;
};

// What a pattern wins.  Of a kitchen item, both ids are that of the look.
struct BingoRewardInformation {
    std::string ItemID;
    int Quantity = 0;  // of endless items in seconds
    bool IsRewardExclusive = false;
    std::string KitchenItemId;

    bool RewardExclusiveAndUnlocked() const;  // the player has it already
    std::vector<RewardPayout> Payouts() const;
    void Describe(Fields& fields);
};

struct BingoConfiguration {
    std::string Pattern;  // "XOX|OOO|XOX": see BingoCard.h
    BingoRewardInformation Prize, BackupPrize;
    void Describe(Fields& fields);
};

struct BingoShopItemData {
    std::string ItemId;
    int Price = 0, CurrencyAmount = 0;  // in coins; in tickets
    void Describe(Fields& fields);
};

// The rules for one kind of player.
struct BingoSegmentation {
    std::string SegmentID;
    ValidationCriteria Criteria;
    std::vector<BingoShopItemData> BingoCurrencyCoinOffers;
    int BingoPlayCost = 0, AmountToCall = 0;
    int BingoCurrencyEarnedPerLevel = 0, BingoCurrencyEarnedPerHardLevel = 0, BingoCurrencyEarnedPerSuperHardLevel = 0;
    int BingoCurrencyEarnedPerDud = 0, BingoCurrencyEarnedPerAd = 0;
    int AdCooldownTime = 0;                        // in seconds
    int DailyBingoCurrencyPurchaseLimit = 0;       // below 1: none
    int LastChanceBingoCurrencyPurchaseLimit = 0;  // the same, after the end
    int LastChanceTimeWindow = 0;                  // in seconds
    int HighestBingoNumber = 0;
    std::vector<int> CupcakeVisualsForDuds,
        VisualArrangement;  // cupcakes from 1 to 10; the second by places on the card
    std::vector<BingoConfiguration> Configuration;
    void Describe(Fields& fields);
};

// The document of a bingo event.
struct BingoEventData {
    std::string ID;
    std::vector<BingoSegmentation> Segmentations;
    ValidationCriteria Criteria;

    static BingoEventData Read(const Json& document);  // throws DataError for one that nobody can play
    // The player keeps what was first found for him.
    const BingoSegmentation* GetAvailableSegmentation(BingoEventSaveData& saveData) const;
    static std::string GenerateJson();  // a sample to start from
    void Describe(Fields& fields);
};
