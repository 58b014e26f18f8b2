#pragma once
#include "game/save/BaseSaveDataModel.h"

struct SaleItem;

// Which sales are on, and what the player has done with each, by sale id.  A merge takes the active sales of the newer
// copy, and the purchases, views and refusals of both.
struct SalesDataModel : SaveDataModel<SalesDataModel> {
    std::map<std::string, std::int64_t> CachedActiveSales;  // their ends
    std::int64_t LastCachedActiveSalesUpdate = 0;
    std::string CachedSaleID;  // the main sale
    std::int64_t CachedSaleEndTime = 0;
    std::map<std::string, int> SalePurchaseHistory;
    std::string LastSalePurchased;
    std::int64_t LastSalePurchaseTime = 0;
    std::map<std::string, std::int64_t> CachedSalesLastAutoPopupTime;
    std::map<std::string, bool> SeenSales, ShownLastChances, HasRejectedLastChance;

    void CacheSale(const SaleItem& sale, bool isFollowUp = false);  // it is on from now, and unseen
    void RestoreMainSale();                                         // among those that are on
    void IncrementPurchasesForSale(const std::string& saleId);
    void RejectOffer(const std::string& saleId) { HasRejectedLastChance[saleId] = true; }

    bool GetHasRejectedLastChance(const std::string& saleId) const;
    std::optional<int> TryGetPurchaseForSaleId(const std::string& saleId) const;
    std::optional<std::int64_t> TryGetLastAutoPopupTimeForSaleId(const std::string& saleId) const;

    void Describe(Fields& fields) override;
    MergeResult Merge(const SalesDataModel& other);
    void Reset() override;  // what the popups have shown stays
};
