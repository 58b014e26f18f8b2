#pragma once
#include "ItemInstance.h"

// Quantities by item id, in the order in which the ids were added.
template<class Quantity> using ItemTable = JsonObject<std::string, Quantity, void, void>;

// A change that was applied on this device, and that the server has not confirmed yet.
struct PendingTransaction {
    ItemTable<int> giveTable, takeTable;
    std::string Receipt;
    std::string PaymentId = {};  // with a receipt: another device may pay the same, too, but never under this id
    std::optional<std::int64_t> At = {};  // of one that has time-limited items: the second at which it was made

    static PendingTransaction Of(const std::string& id, std::int64_t change);  // a give, or a take if negative
    void Describe(Fields& fields);
};

// What the server holds if the last patch has reached it; after a fetch, the fetched copy.  If the patch's answer is
// lost, a copy of that version that has it all confirms it.
struct SentPatch {
    int Version = 0;
    std::vector<ItemInstance> Items = {};
    int TransactionCount = 0;  // how many of the pending transactions, from the first, it contains
    std::string Id = {};       // of this device, if it has made that version; none: another may have made it

    bool HasMade(const SentPatch& copy) const;  // the server also keeps the items that a patch leaves out
    void Describe(Fields& fields);
};

// All that inventory.data holds.  It is written as a whole, so amounts, receipts and pending changes always agree.
struct InventoryState {
    static constexpr std::size_t receiptsKept = 200, unsentKept = 50;

    std::vector<ItemInstance> ItemList;
    std::vector<PendingTransaction> Transactions;
    std::vector<std::string> Receipts;  // of the latest grants, the oldest first
    std::optional<SentPatch> LastPatch;

    const ItemInstance* Find(std::string_view id) const;
    ItemInstance& FindOrAdd(const std::string& id);

    bool HasReceipt(const std::string& receipt) const { return std::ranges::count(Receipts, receipt) > 0; }
    void AddReceipt(const std::string& receipt);
    void ForgetReceipts(const std::string& start);  // those that begin so may be paid again

    // Beyond `unsentKept` the unsent transactions without a receipt are summed up, so that the file stays small during
    // a long time offline.
    void AddPending(PendingTransaction transaction);
    void ConfirmLastPatch();  // drops the transactions that it contained
    void ForgetServerCopy();  // for another account: all amounts are pending
    std::vector<PendingTransaction> TakeOutUnsent(const std::function<bool(const PendingTransaction&)>& isMeant);
    // What the last patch and the changes since then make of an item.  Nothing if that patch did not have it.
    std::optional<ItemInstance> RebuildFromLastPatch(const std::string& id) const;
    std::int64_t UnsentChange(const std::string& id) const;

    void Describe(Fields& fields);

private:
    std::size_t SentCount() const;
};

ItemTable<std::int64_t> NetChanges(std::span<const PendingTransaction> transactions);
