/*
 * Decides whether a sale may start, how long it still runs and which percentage it shows.
 * CanActivate weighs the clock, the targeting criteria and an earlier rejection. For the
 * percentage, purchase ids chosen per store go to the caller's price lookup, and the result is
 * snapped to a value of the rounded set, with the configured salePercentage as the fallback.
 */
#include "SaleItem.h"

#include "game/framework/time/TimeUtils.h"

RoundedPercentages RoundedPercentages::FromJson(const Json& json) {
    // The inner braces set values to an empty set in place of the defaults, which makes
    // GetSalePercentageToDisplay return salePercentage as it stands.
    if (json.is_null()) return {{}};
    std::vector<int> added;
    ::FromJson(json, added);
    RoundedPercentages percentages;
    percentages.values.insert(added.begin(), added.end());
    return percentages;
}

const std::string& SaleItem::OriginalPricePurchaseID() const {
    return ForThisStore(originalPricePurchaseID_IOS, originalPricePurchaseID_GP, originalPricePurchaseID_AMZ);
}

std::vector<std::string> SaleItem::PurchaseIdsOf(const std::vector<SaleItem>& sales) {
    std::vector<std::string> ids;
    for (const SaleItem& sale : sales) {
        ids.push_back(sale.shopItem.GetPlatformPurchaseID());
        ids.push_back(sale.OriginalPricePurchaseID());
    }
    return ids;
}

std::chrono::seconds SaleItem::GetEndTime() const { return std::chrono::seconds(endTime - TimeUtils::GetUtcNow()); }

bool SaleItem::CanActivate(bool hasRejectedOffer) const {
    std::int64_t now = TimeUtils::GetUtcNow();
    // Only a sale for all users is bound to startTime and endTime here.
    if (saleType == SaleType::eAllUsers && (now < startTime || now >= endTime)) return false;
    if (validationCriteria && !validationCriteria->IsValid(true)) return false;
    return saleType == SaleType::eAllUsers || !hasRejectedOffer;
}

// The nearest value to numerator / divisor; of two equally near ones the lower.
static int SnapPercentage(const std::set<int>& values, __int128 numerator, __int128 divisor) {
    // Needs a set that is not empty and a positive divisor.
    int lower = *values.begin();
    for (int higher : values) {
        // Compares doubled sums instead of dividing, so nothing is rounded. With 5 and 10, 15 / 2
        // is a tie (30 < 30 fails) and gives 5.
        if (numerator < higher * divisor) return (__int128(higher) + lower) * divisor < 2 * numerator ? higher : lower;
        lower = higher;
    }
    return lower;
}

int SaleItem::GetSalePercentageToDisplay(const PriceInMicros& priceOf) const {
    using enum SalePercentageRecalculationMethodType;
    const std::set<int>& values = roundedPercentageFromOriginalPrice.values;
    auto original = salePercentageRecalculationMethod == eNone ? std::nullopt : priceOf(OriginalPricePurchaseID());
    if (!original || values.empty()) return salePercentage;
    if (salePercentageRecalculationMethod != eDiscount && salePercentageRecalculationMethod != eBonus)
        return SnapPercentage(values, salePercentage, 1);
    auto sale = priceOf(shopItem.GetPlatformPurchaseID());
    // A missing sale price gives divisor 0, and the test below then returns before *sale is read.
    std::int64_t divisor = !sale ? 0 : salePercentageRecalculationMethod == eDiscount ? *sale : *original;
    return divisor > 0 ? SnapPercentage(values, (__int128(*original) - *sale) * 100, divisor) : salePercentage;
}

void SaleItem::MarkShopItem() {
    shopItem.saleId = saleID;
    shopItem.specialType = SpecialShopItemType::eSale;
}
