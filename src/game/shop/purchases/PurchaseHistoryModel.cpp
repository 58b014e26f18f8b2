/*
 * Keeps the saved purchases free of duplicates, both when they are read and when another copy is
 * merged in. Identity decides which entries are the same.
 */
#include "PurchaseHistoryModel.h"

#include "game/save/models/MergeRules.h"

void PurchaseHistoryEntry::Describe(Fields& fields) {
    fields("time", time);
    fields("iap", iap);
    fields("productID", productID);
    fields("receipt", receipt);
    fields("value", value);
    fields("transactionID", transactionID);
}

// Gives an empty id for a receipt that cannot be read or has none; Identity then falls back on
// time, product and transaction id together.
static std::string TransactionIdInReceipt(const std::string& text) {
    try {
        const Json receipt = ParseJson(text);
        if (!receipt.is_object()) throw DataError("expected {...}");
        if (auto id = receipt.find("TransactionID"); id != receipt.end())
            return id->is_string() ? id->get<std::string>() : "";
        Log(LogLevel::Error, "Can't find TransactionID in receipt");
    } catch (const DataError& error) {
        Log(LogLevel::Error, fmt::format("Failed to extract TransactionID out of receipt: {}", error.what()));
    }
    return "";
}

void PurchaseHistoryModel::AfterReading() {
    // The list is taken out, completed and filled in again. The transaction ids must be complete
    // before AppendMissing compares by Identity.
    auto stored = std::exchange(PurchaseHistory, {});
    for (PurchaseHistoryEntry& entry : stored) {
        if (entry.productID.empty()) entry.productID = entry.iap;
        const std::string receipt = std::exchange(entry.receipt, "");
        if (entry.transactionID.empty() && !receipt.empty()) entry.transactionID = TransactionIdInReceipt(receipt);
    }
    AppendMissing(PurchaseHistory, stored, &PurchaseHistoryEntry::Identity);
}

MergeResult PurchaseHistoryModel::Merge(const PurchaseHistoryModel& other) {
    const std::size_t known = PurchaseHistory.size();
    AppendMissing(PurchaseHistory, other.PurchaseHistory, &PurchaseHistoryEntry::Identity);
    // Added entries stand at the end, whatever their time. The stable sort keeps the order of
    // those with equal times.
    if (PurchaseHistory.size() > known) std::ranges::stable_sort(PurchaseHistory, {}, &PurchaseHistoryEntry::time);
    return MergeResult::WithMerge();
}
