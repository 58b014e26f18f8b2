#pragma once
#include "InventoryState.h"
#include "ItemDefinition.h"

// Brings inventory states into line with a catalogue at one moment.  It touches no file.
struct InventoryRules {
    const CatalogState& catalog;
    DateTime now;
    // Items whose quantity is the second at which they end.
    std::set<std::string> timeLimitedItems = {};

    // Gives every definition its instance and its initial allocation, and enforces the limits.  Amounts that it
    // changes are listed as pending.  True if the state has changed, or has pending transactions.
    bool ValidateAndFixState(InventoryState& state) const;

    // The incoming amounts with the local pending transactions replayed on them.  These stay pending, since the server
    // still lacks them, and the receipts stay too.
    InventoryState MergeState(std::vector<ItemInstance> incoming, const InventoryState& local) const;

    // Takes back payments that were made on another device as well.  Their receipts are forgotten here.  False: there
    // are none.
    bool Withdraw(InventoryState& state, const std::function<bool(const PendingTransaction&)>& isPaidElsewhere) const;

private:
    void RestoreLostItems(InventoryState& state) const;
    bool AllocateInitialAmounts(InventoryState& state) const;
    bool InitializeItems(InventoryState& state) const;
    bool EnforceLimits(InventoryState& state) const;
    int UnlistedAllocation(const InventoryState& local, const std::string& id) const;
    int WithoutWithdrawn(const ItemInstance& item, std::int64_t change, const InventoryState& state) const;
    int Replayed(const ItemInstance& incoming, std::int64_t change) const;
    static int ReplayEnd(const ItemInstance& incoming, std::int64_t ownEnd,
                         std::vector<PendingTransaction>& transactions);
};
