/*
 * Keeps the sale records of a save in step as sales start, purchases are counted and two copies of
 * the save meet. A started sale is written to the map of running sales and, if it is the main one,
 * also to a separate pair of id and end, from which its map entry can be put back. The time stamps
 * written along the way decide in a merge which copy's values win.
 */
#include "SalesDataModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"
#include "game/settings/records/SaleItem.h"

void SalesDataModel::CacheSale(const SaleItem& sale, bool isFollowUp) {
    // A sale that is started again overwrites its old end, so an id has one entry at most.
    CachedActiveSales[sale.saleID] = sale.endTime;
    LastCachedActiveSalesUpdate = TimeUtils::GetUtcNow();
    SeenSales[sale.saleID] = false;
    // The time of that purchase stays. In a merge, a copy with the same or an earlier purchase
    // time therefore cannot bring the cleared id back.
    LastSalePurchased.clear();
    // A targeted sale is a main one only as a follow-up; a starter bundle leaves the main pair as
    // it was.
    const bool isMain = sale.saleType == SaleType::eAllUsers || (isFollowUp && sale.saleType == SaleType::eTargeted);
    if (!isMain) return;
    CachedSaleID = sale.saleID;
    CachedSaleEndTime = sale.endTime;
}

// No time stamp: the server's copy has not come yet, and may be newer.
void SalesDataModel::RestoreMainSale() {
    if (!CachedSaleID.empty()) CachedActiveSales[CachedSaleID] = CachedSaleEndTime;
}

void SalesDataModel::IncrementPurchasesForSale(const std::string& saleId) {
    CountUp(SalePurchaseHistory[saleId]);
    LastSalePurchased = saleId;
    LastSalePurchaseTime = TimeUtils::GetUtcNow();
}

template<class T>
static std::optional<T> ValueForSale(const std::map<std::string, T>& values, const std::string& saleId) {
    // Looks up with find, because the index operator would add an entry for each sale that is
    // merely asked about.
    auto found = values.find(saleId);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}

bool SalesDataModel::GetHasRejectedLastChance(const std::string& saleId) const {
    return ValueForSale(HasRejectedLastChance, saleId).value_or(false);
}

std::optional<int> SalesDataModel::TryGetPurchaseForSaleId(const std::string& saleId) const {
    return ValueForSale(SalePurchaseHistory, saleId);
}

std::optional<std::int64_t> SalesDataModel::TryGetLastAutoPopupTimeForSaleId(const std::string& saleId) const {
    return ValueForSale(CachedSalesLastAutoPopupTime, saleId);
}

void SalesDataModel::Describe(Fields& fields) {
    fields("CachedSaleID", CachedSaleID);
    fields("CachedSaleEndTime", CachedSaleEndTime);
    fields("CachedActiveSales", CachedActiveSales);
    DescribeConstant<nullptr>(fields, "CachedCountdownEnd", *this);
    fields("CachedSalesLastAutoPopupTime", CachedSalesLastAutoPopupTime);
    fields("SalePurchaseHistory", SalePurchaseHistory);
    fields("HasRejectedLastChance", HasRejectedLastChance);
    fields("LastSalePurchased", LastSalePurchased);
    fields("LastSalePurchaseTime", LastSalePurchaseTime);
    fields("SeenSales", SeenSales);
    fields("ShownLastChances", ShownLastChances);
    fields("LastCachedActiveSalesUpdate", LastCachedActiveSalesUpdate);
}

MergeResult SalesDataModel::Merge(const SalesDataModel& other) {
    // Id and end move together. With an end of 100 here and 200 there, the other id is taken with
    // its 200; on a tie this copy keeps its own.
    if (other.CachedSaleEndTime > CachedSaleEndTime) {
        CachedSaleEndTime = other.CachedSaleEndTime;
        CachedSaleID = other.CachedSaleID;
    }
    if (other.LastSalePurchaseTime > LastSalePurchaseTime) {
        LastSalePurchaseTime = other.LastSalePurchaseTime;
        LastSalePurchased = other.LastSalePurchased;
    }
    if (other.LastCachedActiveSalesUpdate > LastCachedActiveSalesUpdate) {
        LastCachedActiveSalesUpdate = other.LastCachedActiveSalesUpdate;
        // The map is replaced as a whole. Joining the keys would bring back a sale that the newer
        // copy no longer has.
        CachedActiveSales = other.CachedActiveSales;
    }
    TakeLargerByKey(SeenSales, other.SeenSales);
    TakeLargerByKey(SalePurchaseHistory, other.SalePurchaseHistory);
    TakeLargerByKey(HasRejectedLastChance, other.HasRejectedLastChance);
    return MergeResult::WithMerge();
}

void SalesDataModel::Reset() {
    // Everything falls back to its default first, so a new field is cleared too unless it is
    // carried over below.
    SalesDataModel before = std::exchange(*this, {});
    CachedSalesLastAutoPopupTime = std::move(before.CachedSalesLastAutoPopupTime);
    ShownLastChances = std::move(before.ShownLastChances);
}
