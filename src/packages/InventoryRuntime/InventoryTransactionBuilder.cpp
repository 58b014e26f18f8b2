/*
 * Adds up the gives and takes of one transaction, nets them, and hands itself to the ItemManager
 * once.
 */
#include "InventoryTransactionBuilder.h"

#include "ItemManager.h"

InventoryTransactionBuilder& InventoryTransactionBuilder::Give(const std::string& itemID, int quantity) {
    giveTable[itemID] += quantity;
    return *this;
}

InventoryTransactionBuilder& InventoryTransactionBuilder::Take(const std::string& itemID, int quantity) {
    takeTable[itemID] += quantity;
    return *this;
}

InventoryTransactionBuilder& InventoryTransactionBuilder::WithReceipt(std::string text) {
    receipt = std::move(text);
    return *this;
}

TransactionResult InventoryTransactionBuilder::TryPerform() {
    if (!itemManager)
        return std::unexpected(
            std::vector<std::string>{"Transaction has already been executed or was created improperly"});
    // Must come before Perform, which checks each table's entries separately against the current
    // quantity.
    Net();
    // The pointer is cleared before the call, so a refused transaction can't be tried again
    // either.
    return std::exchange(itemManager, nullptr)->Perform(*this);
}

// Leaves each id in one table only.
void InventoryTransactionBuilder::Net() {
    // Loops over a copy, because entries are erased on the way. Take 900 and give 1000 leave a
    // give of 100; equal amounts leave a give of 0.
    for (const auto& [id, taken] : ItemTable<std::int64_t>(takeTable)) {
        if (!giveTable.count(id)) continue;
        if (giveTable[id] >= taken) {
            giveTable[id] -= taken;
            takeTable.erase(id);
        } else {
            takeTable[id] -= giveTable[id];
            giveTable.erase(id);
        }
    }
}
