#pragma once
#include "Reward.h"

ENUM(SpecialShopItemType, eNone, eSale, ePiggy);
ENUM(IapHamperType, Blue, Purple, Gold, StarterBundle);

struct ShopItemPayout {
    std::string currency;  // the id of an item
    int quantity = 0;      // of a time-limited item: seconds

    void Describe(Fields& fields) {
        fields("currency", currency);
        fields("quantity", quantity);
    }
};

// Of the three ids that a product has in the stores, the one for this build's store.
const std::string& ForThisStore(const std::string& apple, const std::string& googlePlay, const std::string& amazon);

// One product that can be bought for money.
struct ShopItem {
    std::string productID;  // the game's own id for it
    std::string purchaseID_IOS, purchaseID_GP, purchaseID_AMZ;
    std::string purchaseGroupID;                 // of the items of a group the shop shows only the first eligible one
    std::string packType;                        // bundlePackKey or coinPackKey
    std::vector<ShopItemPayout> payouts;         // the first one is shown largest
    std::string bundleName, optionalBannerName;  // text keys
    std::string optionalBannerView;
    bool isNew = false;
    std::string decorationItem, purchasePopup;
    int minLevel = 0, maxLevel = 0;  // a maximum below 1 is none
    std::vector<std::string> hasPurchasedIaps,
        hasNotPurchasedIaps;  // product ids: all of the first, none of the second
    bool visibleInCuratedView = false;
    int purchaseLimit = 0;  // 0: none
    bool isGold = false;
    std::string saleId;
    SpecialShopItemType specialType = SpecialShopItemType::eNone;
    bool isStarterBundle = false;

    static constexpr auto bundlePackKey = "Bundle", coinPackKey = "CoinPack";
    const std::string& GetPlatformPurchaseID() const {
        return ForThisStore(purchaseID_IOS, purchaseID_GP, purchaseID_AMZ);
    }
    bool IsSpecialPack() const { return packType == bundlePackKey; }
    bool IsSale() const { return !saleId.empty(); }
    IapHamperType GetHamperType() const;
    RewardType GetRewardType() const;  // under which a purchase is credited
    bool IsEligible(int level, const std::function<int(const std::string& productID)>& timesPurchased) const;
    void Describe(Fields& fields) {
        fields("productID", productID);
        fields("purchaseID_IOS", purchaseID_IOS);
        fields("purchaseID_GP", purchaseID_GP);
        fields("purchaseID_AMZ", purchaseID_AMZ);
        fields("purchaseGroupID", purchaseGroupID);
        fields("packType", packType);
        fields("payouts", payouts);
        fields("bundleName", bundleName);
        fields("optionalBannerName", optionalBannerName);
        fields("optionalBannerView", optionalBannerView);
        fields("isNew", isNew);
        fields("decorationItem", decorationItem);
        fields("purchasePopup", purchasePopup);
        fields("minLevel", minLevel);
        fields("maxLevel", maxLevel);
        fields("hasPurchasedIaps", hasPurchasedIaps);
        fields("hasNotPurchasedIaps", hasNotPurchasedIaps);
        fields("visibleInCuratedView", visibleInCuratedView);
        fields("purchaseLimit", purchaseLimit);
        fields("isGold", isGold);
        fields("saleId", saleId);
        fields("specialType", specialType);
        fields("isStarterBundle", isStarterBundle);
    }
};
