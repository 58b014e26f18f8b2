/*
 * Changes the player's items through transactions of the item manager and tells the game about the
 * results. Grant and Exchange build a transaction, run it with Perform, correct the blocked
 * amounts of all items concerned, and only then announce them, so a listener never sees a new
 * quantity with an old block. Changes from elsewhere arrive in AnnounceOutsideChanges, which
 * compares quantities with those last announced. Until SetItemManager has supplied a manager,
 * quantities read as 0.
 */
#include "PlayerInventory.h"

#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/save/models/economy/PaymentsModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/InventoryRuntime/ItemManager.h"

void PlayerInventory::SetItemManager(Ref<ItemManager> manager) {
    // Returning here for the same manager avoids subscribing to its events a second time.
    if (manager == itemManager) return;
    itemManager = manager;
    itemManager->InventoryLoaded.Add(this, &PlayerInventory::AnnounceOutsideChanges);
    itemManager->InventoryChanged.Add(this, &PlayerInventory::AnnounceOutsideChanges);
    // The manager may have been loaded before the subscription, so the first comparison does not
    // wait for an event.
    AnnounceOutsideChanges();
}

int PlayerInventory::GetQuantity(const std::string& item) const {
    return itemManager ? itemManager->GetQuantity(item) : 0;
}

int PlayerInventory::GetBlockedQuantity(const std::string& item) const {
    auto found = itemBlocks.find(item);
    return found == itemBlocks.end() ? 0 : found->second;
}

GrantResult PlayerInventory::Grant(const std::vector<ItemQuantity>& items, const std::string& receipt,
                                   bool addToCurrencyBlock) {
    if (!CanChange()) return GrantResult::Refused;
    if (itemManager->HasReceipt(receipt)) return GrantResult::AlreadyPaid;
    if (IsPaidElsewhere(receipt)) return GrantResult::PaidElsewhere;
    // Entries for the same item are added up first, in 64 bits against overflow. With room for 80,
    // two entries of 50 are then cut to 80 together; taken singly, each would seem to fit.
    ItemTable<std::int64_t> sums, before;
    for (const auto& [item, quantity] : items) sums[item] += quantity;
    auto transaction = itemManager->NewTransaction().WithReceipt(receipt);
    for (const auto& [item, sum] : sums) {
        transaction.Give(item, WhatFits(item, sum));
        before[item] = GetQuantity(item);
    }
    if (!Perform(transaction)) return GrantResult::Refused;
    // The block grows by the difference in quantity, not by the amount asked for: if 80 are
    // granted at 950 and only 50 fit, 50 are blocked.
    if (addToCurrencyBlock)
        for (const auto& [item, quantity] : before) ChangeBlock(item, GetQuantity(item) - quantity);
    for (const auto& [item, quantity] : before) Announce(item);
    if (!receipt.empty()) OnReceiptPaid.RaiseGuarded("a listener to payments");
    return GrantResult::Granted;
}

// An item at its maximum must not hold back the rest of a reward.
int PlayerInventory::WhatFits(const std::string& item, std::int64_t quantity) const {
    const int fitting = int(std::min<std::int64_t>(quantity, itemManager->RoomFor(item)));
    if (fitting < quantity)
        Log(LogLevel::Warn, fmt::format("Of {} {} only {} fit into the inventory", quantity, item, fitting));
    return fitting;
}

bool PlayerInventory::TryExchange(const std::vector<ItemQuantity>& takes, const std::vector<ItemQuantity>& gives) {
    return Exchange(takes, gives, "");
}

bool PlayerInventory::IsPaidElsewhere(const std::string& receipt) const {
    // This device's own payments are noted in the shared record too, so a receipt found there
    // points to another device only if the item manager here does not have it.
    return !receipt.empty() && CanChange() && !itemManager->HasReceipt(receipt) && isInSharedRecord(receipt);
}

bool PlayerInventory::TryPayOnce(const ItemQuantity& price, const std::string& receipt) {
    // A receipt that is already paid, here or elsewhere, counts as success without taking the
    // price again, so a caller may repeat an interrupted purchase.
    return (CanChange() && itemManager->HasReceipt(receipt)) || IsPaidElsewhere(receipt)
           || Exchange({price}, {}, receipt);
}

bool PlayerInventory::Exchange(const std::vector<ItemQuantity>& takes, const std::vector<ItemQuantity>& gives,
                               const std::string& receipt) {
    if (!CanChange()) return false;
    auto transaction = itemManager->NewTransaction().WithReceipt(receipt);
    ItemTable<std::int64_t> taken;  // of every item that is concerned
    for (const auto& [item, quantity] : takes) {
        // The sum grows within the comparison, so repeated items are checked together: with 100
        // coins, a first take of 60 passes and a second one fails at 120. Nothing has been
        // performed by then. A negative quantity is refused, as taking it would add items.
        if (quantity < 0 || GetQuantity(item) < (taken[item] += quantity)) return false;
        transaction.Take(item, quantity);
    }
    for (const auto& [item, quantity] : gives) {
        transaction.Give(item, quantity);
        // An item that is also taken keeps its sum, while one that is only given enters with 0: it
        // is announced, but its block stays as it is.
        taken.emplace(item, 0);
    }
    if (!Perform(transaction)) return false;
    // Spending uses up the blocked amount first, down to 0: with 30 blocked, spending 50 leaves
    // none blocked and spending 10 leaves 20.
    for (const auto& [item, quantity] : taken) ChangeBlock(item, -quantity);
    for (const auto& [item, quantity] : taken) Announce(item);
    for (const auto& [item, quantity] : takes) OnItemSpent.RaiseGuarded("a listener to spending", item, quantity);
    if (std::ranges::count(takes, "Coin", &ItemQuantity::itemId) > 0) CheckForPotentialSpender();
    if (!receipt.empty()) OnReceiptPaid.RaiseGuarded("a listener to payments");
    return true;
}

// The callers announce the change themselves, once the blocked amounts are right.
bool PlayerInventory::Perform(InventoryTransactionBuilder& transaction) {
    // While this is set, AnnounceOutsideChanges ignores the manager's events, which would
    // otherwise announce quantities before the callers have corrected the blocks.
    isPerforming = true;
    TransactionResult result = transaction.TryPerform();
    isPerforming = false;
    if (!result)
        for (const std::string& error : result.error()) Log(LogLevel::Error, error);
    return result.has_value();
}

void PlayerInventory::ForgetReceipts(const std::string& start) {
    // The receipts have to go from both places. If the shared record kept them, IsPaidElsewhere
    // would take these payments for another device's and refuse to pay again.
    if (itemManager) itemManager->ForgetReceipts(start);
    std::erase_if(models.Get<PaymentsModel>()->Payments,
                  [&](const auto& payment) { return payment.first.starts_with(start); });
}

void PlayerInventory::AddItemToInventoryBlock(const std::string& item, int quantity) {
    ChangeBlock(item, quantity);
    Announce(item);
}

void PlayerInventory::SubtractItemFromInventoryBlock(const std::string& item, int quantity) {
    // Widening before the negation matters for the lowest int, whose positive counterpart does not
    // fit into an int.
    ChangeBlock(item, -std::int64_t(quantity));
    Announce(item);
}

void PlayerInventory::ChangeBlock(const std::string& item, std::int64_t change) {
    int& blocked = itemBlocks[item];
    blocked = int(std::clamp<std::int64_t>(blocked + change, 0, std::numeric_limits<int>::max()));
}

void PlayerInventory::Announce(const std::string& item) {
    // The new quantity is noted before the event, so a comparison set off by a listener does not
    // announce the same change again.
    announcedQuantities[item] = GetQuantity(item);
    OnItemChanged.RaiseGuarded("a listener to the inventory", item);
}

// After a load, an answer of the server or growth over time.
void PlayerInventory::AnnounceOutsideChanges() {
    if (isPerforming || !itemManager->IsReady()) return;
    // An item seen for the first time enters with 0, so it is announced if the player has some of
    // it. Known items keep their last announced number, and one that has left the list is still
    // compared below.
    for (const ItemInstance& item : itemManager->GetInventoryState().ItemList)
        announcedQuantities.try_emplace(item.DefinitionID);
    for (const auto& [item, announced] : announcedQuantities)
        if (announced != GetQuantity(item)) Announce(item);
}

// Whoever has nearly run out of coins after the first day may well buy some.
void PlayerInventory::CheckForPotentialSpender() {
    Ref<PlayerBehaviour> behaviour = models.TryGet<PlayerBehaviour>();
    if (!behaviour || behaviour->PotentialSpender || behaviour->DaysSinceInstall() < 1) return;
    // Blocked coins do not count here: 150 coins with 60 of them blocked show as 90, which is low
    // enough.
    if (GetShownQuantity("Coin") > 99) return;
    // Once set, this ends later calls at the check above, so the signal is not repeated with each
    // purchase.
    behaviour->PotentialSpender = true;
    Fire(PotentialSpenderSignal{});
}
