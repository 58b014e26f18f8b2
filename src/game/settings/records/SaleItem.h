#pragma once
#include "game/records/ShopItem.h"
#include "game/settings/targeting/ValidationCriteria.h"

ENUM(SaleType, eAllUsers, eTargeted, eStarterBundle);
ENUM(SalePercentageRecalculationMethodType, eNone, eDiscount, eBonus);
ENUM(RosetteType, eNone, eGeneric, ePercent);

// The percentages that a sale may show.  Data adds to the defaults; only null takes them away.
struct RoundedPercentages {
    std::set<int> values = {5, 10, 15, 20, 25, 30, 33, 35, 40, 45, 50, 55, 60, 65, 66, 70, 75, 80, 85, 90, 95, 99};
    static RoundedPercentages FromJson(const Json& json);
    Json ToJson() const { return values.empty() ? Json() : Json(values); }
};

// A shop item that is on sale for a time.  Times are seconds since 1970, durations seconds.
struct SaleItem {
    ShopItem shopItem;
    std::string otaContentFileName;  // its art; the sale waits until that is loaded
    std::string saleID;
    SaleType saleType = SaleType::eAllUsers;
    int salePurchaseLimit = 0;  // below 1: none
    int automaticPopupCooldown = 0, targetedSaleCooldown = 0;
    std::string replacingOtherProductID;
    std::string originalPricePurchaseID_IOS, originalPricePurchaseID_GP, originalPricePurchaseID_AMZ;
    std::string descriptionKey, medallionDescriptionKey;
    SalePercentageRecalculationMethodType salePercentageRecalculationMethod =
        SalePercentageRecalculationMethodType::eNone;
    RoundedPercentages roundedPercentageFromOriginalPrice;
    RosetteType rosetteType = RosetteType::eNone;
    std::string valueRosetteTextID;
    int salePercentage = 0;                   // shown unless one can be worked out from the store's prices
    std::int64_t startTime = 0, endTime = 0;  // the end is exclusive
    int duration = 0;                         // of a targeted sale or starter bundle, from its activation
    int popupLowCoinThreshold = 0;
    std::string followUpOfferID;  // the sale that is offered once this one is bought
    std::optional<ValidationCriteria> validationCriteria = ValidationCriteria();

    const std::string& OriginalPricePurchaseID() const;
    static std::vector<std::string> PurchaseIdsOf(const std::vector<SaleItem>& sales);  // of the items and their prices
    std::int64_t GetTimeToFinish() const { return std::max<std::int64_t>(GetEndTime().count(), 0); }
    std::chrono::seconds GetEndTime() const;  // from now; negative once it has ended
    bool CanActivate(bool hasRejectedOffer) const;

    // The store's price of a product, in millionths so that percentages are exact.  None: the store has no price.
    using PriceInMicros = std::function<std::optional<std::int64_t>(const std::string& purchaseID)>;
    int GetSalePercentageToDisplay(const PriceInMicros& priceOf) const;

    void MarkShopItem();  // after reading: the item learns that it is on this sale
    void Describe(Fields& fields) {
        fields("shopItem", shopItem).Required();
        fields("otaContentFileName", otaContentFileName);
        fields("saleID", saleID);
        fields("saleType", saleType);
        fields("salePurchaseLimit", salePurchaseLimit);
        fields("automaticPopupCooldown", automaticPopupCooldown);
        fields("targetedSaleCooldown", targetedSaleCooldown);
        fields("replacingOtherProductID", replacingOtherProductID);
        fields("originalPricePurchaseID_IOS", originalPricePurchaseID_IOS);
        fields("originalPricePurchaseID_GP", originalPricePurchaseID_GP);
        fields("originalPricePurchaseID_AMZ", originalPricePurchaseID_AMZ);
        fields("descriptionKey", descriptionKey);
        fields("medallionDescriptionKey", medallionDescriptionKey);
        fields("salePercentageRecalculationMethod", salePercentageRecalculationMethod);
        fields("roundedPercentageFromOriginalPrice", roundedPercentageFromOriginalPrice);
        fields("rosetteType", rosetteType);
        fields("valueRosetteTextID", valueRosetteTextID);
        fields("salePercentage", salePercentage);
        fields("startTime", startTime);
        fields("endTime", endTime);
        fields("duration", duration);
        fields("popupLowCoinThreshold", popupLowCoinThreshold);
        fields("followUpOfferID", followUpOfferID);
        fields("validationCriteria", validationCriteria);
    }
};
