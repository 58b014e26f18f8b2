#pragma once
#include "game/records/ShopItem.h"
#include "game/settings/targeting/ValidationCriteria.h"

ENUM(PiggyBankType, eAlwaysOn, eEvent);

// Names of files inside the bank's content.
struct PiggyBankTierImageAssets {
    std::string PiggyImage, FullPiggyImage, LastChancePiggyImage, SaleItemFrame;
    std::string PiggyAnimationsFolder, SmallParticleImage, LargeParticleImage;

    void Describe(Fields& fields) {
        fields("PiggyImage", PiggyImage);
        fields("FullPiggyImage", FullPiggyImage);
        fields("LastChancePiggyImage", LastChancePiggyImage);
        fields("SaleItemFrame", SaleItemFrame);
        fields("PiggyAnimationsFolder", PiggyAnimationsFolder);
        fields("SmallParticleImage", SmallParticleImage);
        fields("LargeParticleImage", LargeParticleImage);
    }
};

struct PiggyBankTierData {
    std::string productID, purchaseID_IOS, purchaseID_GP, purchaseID_AMZ, purchaseGroupID;
    int StartingCoins = 0, MinCoinsToPurchase = 0, MaxCoins = 0, CoinsOnLevelWon = 0;
    int MaxPurchases = 0;  // of the top tier, before a bank that does not loop ends
    ::ValidationCriteria ValidationCriteria;
    ::PiggyBankTierImageAssets PiggyBankTierImageAssets;

    const std::string& PlatformPurchaseID() const {
        return ForThisStore(purchaseID_IOS, purchaseID_GP, purchaseID_AMZ);
    }
    void Describe(Fields& fields) {
        fields("productID", productID);
        fields("purchaseID_IOS", purchaseID_IOS);
        fields("purchaseID_GP", purchaseID_GP);
        fields("purchaseID_AMZ", purchaseID_AMZ);
        fields("purchaseGroupID", purchaseGroupID);
        fields("StartingCoins", StartingCoins);
        fields("MinCoinsToPurchase", MinCoinsToPurchase);
        fields("MaxCoins", MaxCoins);
        fields("CoinsOnLevelWon", CoinsOnLevelWon);
        fields("MaxPurchases", MaxPurchases);
        fields("ValidationCriteria", ValidationCriteria);
        fields("PiggyBankTierImageAssets", PiggyBankTierImageAssets);
    }
};

// A piggy bank, which fills with won levels and is bought for money.  It begins for players whom it fits: in the time
// of its event, or at any time if it is always on.
struct PiggyBankData {
    std::string PiggyBankEventId;
    std::vector<PiggyBankTierData> PiggyBankTiers;  // the lowest first
    bool LoopTopTier = false;  // the top tier repeats, larger by CapacityIncreaseAtTopTier each time
    int CapacityIncreaseAtTopTier = 0;
    std::int64_t StartTime = 0, EndTime = 0;  // of an event's bank, in seconds since 1970
    int Duration = 0;
    std::string OtaContentFileName;
    ::PiggyBankType PiggyBankType = ::PiggyBankType::eEvent;
    ValidationCriteria AlwaysOnValidationCriteria;
    std::string IntroHeraldImage, FullHeraldImage, LastChanceHeraldImage, ShopItemBackgroundImage;
    std::string DefaultPiggyAnimationsFolder, OptionalSeasonalAssetsFolder;
    std::vector<int> FullReminderCooldowns;  // seconds to wait after each reminder that the bank is full

    std::string Fault() const {  // for which it can't run; empty: none
        if (PiggyBankEventId.empty()) return "no id";
        if (PiggyBankTiers.empty()) return "no tiers";
        for (const PiggyBankTierData& tier : PiggyBankTiers)
            if (tier.CoinsOnLevelWon < 1 || tier.StartingCoins < 0 || tier.StartingCoins >= tier.MaxCoins)
                return "a tier that can't be filled";
        return CapacityIncreaseAtTopTier < 0 ? "a top tier that shrinks" : "";
    }
    void Describe(Fields& fields) {
        fields("PiggyBankEventId", PiggyBankEventId);
        fields("PiggyBankTiers", PiggyBankTiers);
        fields("LoopTopTier", LoopTopTier);
        fields("CapacityIncreaseAtTopTier", CapacityIncreaseAtTopTier);
        fields("StartTime", StartTime);
        fields("EndTime", EndTime);
        fields("Duration", Duration);
        fields("OtaContentFileName", OtaContentFileName);
        fields("PiggyBankType", PiggyBankType);
        fields("AlwaysOnValidationCriteria", AlwaysOnValidationCriteria);
        fields("IntroHeraldImage", IntroHeraldImage);
        fields("FullHeraldImage", FullHeraldImage);
        fields("LastChanceHeraldImage", LastChanceHeraldImage);
        fields("ShopItemBackgroundImage", ShopItemBackgroundImage);
        fields("DefaultPiggyAnimationsFolder", DefaultPiggyAnimationsFolder);
        fields("OptionalSeasonalAssetsFolder", OptionalSeasonalAssetsFolder);
        fields("FullReminderCooldowns", FullReminderCooldowns);
    }
};
