#pragma once
#include "game/save/BaseSaveDataModel.h"

// One purchase in the store.
struct PurchaseHistoryEntry {
    std::int64_t time = 0;
    std::string iap;        // the store's id of the product
    std::string productID;  // the game's
    std::string transactionID;
    double value = 0;          // in US dollars
    std::string receipt = {};  // only while an old record is read: no receipt is ever written

    std::string PurchaseHistoryID() const { return fmt::format("{}_{}_{}", time, iap, transactionID); }
    // One transaction is one purchase, also where it was granted again because the save had lost it.
    std::string Identity() const { return transactionID.empty() ? PurchaseHistoryID() : transactionID; }
    void Describe(Fields& fields);
};

// Every purchase that the player has made on any device, once.  PurchaseHistoryTracker adds to it and sums it up.
struct PurchaseHistoryModel : SaveDataModel<PurchaseHistoryModel> {
    std::vector<PurchaseHistoryEntry> PurchaseHistory;  // oldest first

    void Describe(Fields& fields) override { fields("PurchaseHistory", PurchaseHistory); }
    void AfterReading() override;
    MergeResult Merge(const PurchaseHistoryModel& other);
    void Reset() override { PurchaseHistory.clear(); }
};
