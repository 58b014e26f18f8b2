/*
 * Keeps the player's amounts together with the changes that the server has yet to confirm.
 * Transactions is one list in two parts: the first SentCount() entries are contained in LastPatch,
 * the rest are unsent. New changes go to the end through AddPending, ConfirmLastPatch cuts off the
 * sent front, and RebuildFromLastPatch adds the unsent rest to the sent copy. Code that removes or
 * reorders entries must leave the sent front alone, or adjust TransactionCount with it.
 */
#include "InventoryState.h"

#include "ItemDefinition.h"

// A zero change is entered as a give of 0, so the id stays listed. The magnitude is taken in 64
// bits, where even the lowest int has a positive counterpart, and then clamped.
static void EnterChange(PendingTransaction& transaction, const std::string& id, std::int64_t change) {
    (change < 0 ? transaction.takeTable : transaction.giveTable)[id] = ClampToInt(std::abs(change));
}

PendingTransaction PendingTransaction::Of(const std::string& id, std::int64_t change) {
    PendingTransaction transaction;
    EnterChange(transaction, id, change);
    return transaction;
}

void PendingTransaction::Describe(Fields& fields) {
    fields("+", giveTable);
    fields("-", takeTable);
    fields("Receipt", Receipt).OmitEmpty();
    fields("PaymentId", PaymentId).OmitEmpty();
    fields("At", At).OmitEmpty();
}

ItemTable<std::int64_t> NetChanges(std::span<const PendingTransaction> transactions) {
    ItemTable<std::int64_t> changes;
    for (const PendingTransaction& transaction : transactions) {
        for (const auto& [id, quantity] : transaction.takeTable) changes[id] -= quantity;
        for (const auto& [id, quantity] : transaction.giveTable) changes[id] += quantity;
    }
    return changes;
}

bool SentPatch::HasMade(const SentPatch& copy) const {
    // An item counts as kept only if id, quantity and metadata are all equal.
    auto isKept = [&](const ItemInstance& sent) { return std::ranges::count(copy.Items, sent) > 0; };
    return copy.Version == Version && std::ranges::all_of(Items, isKept);
}

void SentPatch::Describe(Fields& fields) {
    fields("Version", Version);
    fields("Items", Items);
    fields("TransactionCount", TransactionCount);
    fields("Id", Id).OmitEmpty();
}

const ItemInstance* InventoryState::Find(std::string_view id) const {
    auto found = std::ranges::find(ItemList, id, &ItemInstance::DefinitionID);
    return found == ItemList.end() ? nullptr : &*found;
}

ItemInstance& InventoryState::FindOrAdd(const std::string& id) {
    auto found = std::ranges::find(ItemList, id, &ItemInstance::DefinitionID);
    return found == ItemList.end() ? ItemList.emplace_back(id) : *found;
}

void InventoryState::AddReceipt(const std::string& receipt) {
    Receipts.push_back(receipt);
    // The front is the oldest: a 201st receipt pushes out the first.
    if (Receipts.size() > receiptsKept) Receipts.erase(Receipts.begin(), Receipts.end() - receiptsKept);
}

// The pending transactions keep their amounts and lose just the receipt text.
void InventoryState::ForgetReceipts(const std::string& start) {
    std::erase_if(Receipts, [&](const std::string& receipt) { return receipt.starts_with(start); });
    for (PendingTransaction& transaction : Transactions)
        if (transaction.Receipt.starts_with(start)) transaction.Receipt.clear();
}

// The count is read from stored data and need not fit the list, so it is held between 0 and the
// list's size. That makes it usable as an offset without a further check.
std::size_t InventoryState::SentCount() const {
    return LastPatch ? std::clamp<std::int64_t>(LastPatch->TransactionCount, 0, Transactions.size()) : 0;
}

void InventoryState::AddPending(PendingTransaction transaction) {
    auto hasReceipt = [](const PendingTransaction& each) { return !each.Receipt.empty(); };
    const auto unsent = std::span(Transactions).subspan(SentCount());
    const auto withReceipt = std::size_t(std::ranges::count_if(unsent, hasReceipt));
    // The oldest unsent receipt gives way, but its amounts stay pending.
    if (withReceipt >= receiptsKept) std::ranges::find_if(unsent, hasReceipt)->Receipt.clear();
    if (unsent.size() - withReceipt >= unsentKept) {
        PendingTransaction sum;
        // Unsent changes of +5, -2 and +1 to one item become a single give of 4. Entries that have
        // a receipt are not merged, as each must keep its own.
        for (const auto& [id, change] : NetChanges(TakeOutUnsent(std::not_fn(hasReceipt))))
            EnterChange(sum, id, change);
        Transactions.push_back(std::move(sum));
    }
    Transactions.push_back(std::move(transaction));
}

std::vector<PendingTransaction>
InventoryState::TakeOutUnsent(const std::function<bool(const PendingTransaction&)>& isMeant) {
    const auto unsent = Transactions.begin() + std::ptrdiff_t(SentCount());
    // The partition is stable, so kept and taken entries both stay in order. It starts behind the
    // sent entries, so TransactionCount remains right.
    const auto meant = std::stable_partition(unsent, Transactions.end(), std::not_fn(isMeant));
    std::vector<PendingTransaction> taken(std::move_iterator(meant), std::move_iterator(Transactions.end()));
    Transactions.erase(meant, Transactions.end());
    return taken;
}

void InventoryState::ConfirmLastPatch() {
    Transactions.erase(Transactions.begin(), Transactions.begin() + SentCount());
    // Zeroed after the erasure, which still needs the count. A second call then drops nothing.
    if (LastPatch) LastPatch->TransactionCount = 0;
}

void InventoryState::ForgetServerCopy() {
    LastPatch.reset();
    PendingTransaction all;
    for (const ItemInstance& item : ItemList) EnterChange(all, item.DefinitionID, item.RawQuantity);
    Transactions = {std::move(all)};
}

std::optional<ItemInstance> InventoryState::RebuildFromLastPatch(const std::string& id) const {
    if (!LastPatch) return std::nullopt;
    auto sent = std::ranges::find(LastPatch->Items, id, &ItemInstance::DefinitionID);
    if (sent == LastPatch->Items.end()) return std::nullopt;
    ItemInstance item = *sent;
    // 10 sent and an unsent change of -3 make 7. The metadata stays as it was sent.
    item.RawQuantity = ClampToInt(item.RawQuantity + UnsentChange(id));
    return item;
}

std::int64_t InventoryState::UnsentChange(const std::string& id) const {
    return NetChanges(std::span(Transactions).subspan(SentCount()))[id];
}

void InventoryState::Describe(Fields& fields) {
    fields("ItemList", ItemList).Required();
    fields("Transactions", Transactions);
    fields("Receipts", Receipts).OmitEmpty();
    fields("LastPatch", LastPatch).OmitEmpty();
}
