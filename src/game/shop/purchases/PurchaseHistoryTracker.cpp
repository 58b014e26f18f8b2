/*
 * Adds purchases to the saved history and computes counts, averages and maxima from it. The
 * questions about a period share Select, which applies both limits, and every question reads the
 * list through GetAllPurchases.
 */
#include "PurchaseHistoryTracker.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/GameDataModelProvider.h"

void PurchaseHistoryTracker::AddPurchase(std::string productId, std::string purchaseId, std::string transactionID,
                                         std::int64_t time, const std::string& currencyCode, double currencyValue) {
    using namespace CurrencyConversionHelper;
    // The value is fixed in dollars at the rates of this moment, so later rates do not change the
    // sums.
    const auto dollars = ConvertCurrency(ExchangeRates, currencyCode, float(currencyValue), CurrencyCode_USD);
    registry.Get<PurchaseHistoryModel>()->PurchaseHistory.push_back({.time = time,
                                                                     .iap = std::move(purchaseId),
                                                                     .productID = std::move(productId),
                                                                     .transactionID = std::move(transactionID),
                                                                     .value = dollars.value_or(1)});
}

const PurchaseHistoryTracker::Purchases& PurchaseHistoryTracker::GetAllPurchases() const {
    // Gives callers a reference that stays valid even when there is no model yet.
    static const Purchases none;
    auto model = registry.TryGet<PurchaseHistoryModel>();
    return model ? model->PurchaseHistory : none;
}

bool PurchaseHistoryTracker::HasPurchasedByTransactionID(const std::string& transactionID) const {
    return std::ranges::count(GetAllPurchases(), transactionID, &PurchaseHistoryEntry::transactionID) > 0;
}

// An entry counts once, even if both of its ids match.
int PurchaseHistoryTracker::GetPurchasedProductCount(const std::string& id) const {
    return int(std::ranges::count_if(GetAllPurchases(),
                                     [&](auto& entry) { return id == entry.iap || id == entry.productID; }));
}

// Gives pointers into the model's list, so they must be used before that list changes.
std::vector<const PurchaseHistoryEntry*> PurchaseHistoryTracker::Select(int timeToLookBack,
                                                                        int numberOfLastPurchases) const {
    // With a time of 10000 and 3600 seconds to look back, entries from 6400 on count, that one
    // included.
    const std::int64_t earliest = timeToLookBack > 0 ? TimeUtils::GetUtcNow() - timeToLookBack : INT64_MIN;
    std::vector<const PurchaseHistoryEntry*> selected;
    for (const PurchaseHistoryEntry& entry : GetAllPurchases())
        if (entry.time >= earliest) selected.push_back(&entry);
    // Applied after the time limit. The oldest stand first, so the surplus goes from the front: of
    // 5 selected with a limit of 2, the first 3 are dropped.
    if (numberOfLastPurchases > 0 && std::ssize(selected) > numberOfLastPurchases)
        selected.erase(selected.begin(), selected.end() - numberOfLastPurchases);
    return selected;
}

int PurchaseHistoryTracker::GetPurchaseCountOverLastTime(int timeToLookBack) const {
    // The 0 means no limit on the number.
    return int(Select(timeToLookBack, 0).size());
}

double PurchaseHistoryTracker::GetAveragePurchaseValueOverLastTime(int timeToLookBack,
                                                                   int numberOfLastPurchases) const {
    if (DebugPurchaseHistory.debugAverage > 0) return DebugPurchaseHistory.debugAverage;
    const auto selected = Select(timeToLookBack, numberOfLastPurchases);
    double sum = 0;
    for (auto* entry : selected) sum += entry->value;
    // Values of 4 and 6 give 5. Without any purchase the answer is 0, and nothing is divided by
    // zero.
    return selected.empty() ? 0 : sum / double(selected.size());
}

double PurchaseHistoryTracker::GetHighestPurchaseValueOverLastTime(int timeToLookBack,
                                                                   int numberOfLastPurchases) const {
    if (DebugPurchaseHistory.debugHighest > 0) return DebugPurchaseHistory.debugHighest;
    // Also the answer when no purchase falls within the limits.
    double highest = 0;
    for (auto* entry : Select(timeToLookBack, numberOfLastPurchases)) highest = std::max(highest, entry->value);
    return highest;
}
