#pragma once
#include "InventoryState.h"

class ItemManager;

using TransactionResult = std::expected<void, std::vector<std::string>>;  // why it was refused

// Collects what one transaction gives and takes.  It is performed once, and applied as a whole or not at all:
//
//     auto result = items.NewTransaction().Take("Coin", 900).Give("Heart", 5).TryPerform();
class InventoryTransactionBuilder {
public:
    explicit InventoryTransactionBuilder(ItemManager& itemManager) : itemManager(&itemManager) {}

    InventoryTransactionBuilder& Give(const std::string& itemID, int quantity);
    InventoryTransactionBuilder& Take(const std::string& itemID, int quantity);
    // The transaction is then refused if the receipt was paid before, or can't be written to the disk.
    InventoryTransactionBuilder& WithReceipt(std::string text);
    TransactionResult TryPerform();

private:
    friend ItemManager;
    void Net();

    ItemManager* itemManager;  // null once it was performed
    ItemTable<std::int64_t> giveTable, takeTable;
    std::string receipt;
};
