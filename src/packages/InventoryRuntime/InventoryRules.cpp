#include "InventoryRules.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug rulesDebug = DebugManager::GetDebug("Vantrel.Inventory.InventoryRules");

// ---- Repair ----

bool InventoryRules::ValidateAndFixState(InventoryState& state) const {
    RestoreLostItems(state);
    const bool allocated = AllocateInitialAmounts(state);
    rulesDebug.Debug("Initial allocation performed. Updated: {}", allocated);
    const bool initialized = InitializeItems(state);
    rulesDebug.Debug("Items initialized. Updated: {}", initialized);
    const bool limited = EnforceLimits(state);
    rulesDebug.Debug("Item quantities fixed to respect constraints. Updated: {}", limited);

    if (state.Transactions.empty()) return allocated || initialized || limited;
    rulesDebug.Info("{} pending transactions found. Sync is needed", state.Transactions.size());
    return true;
}

// An item that a damaged file has lost must not begin anew: its initial amount would replace the server's.
void InventoryRules::RestoreLostItems(InventoryState& state) const {
    for (const ItemDefinition& definition : catalog.DefinitionList)
        if (!state.Find(definition.ID))
            if (auto item = state.RebuildFromLastPatch(definition.ID)) state.ItemList.push_back(*item);
}

bool InventoryRules::AllocateInitialAmounts(InventoryState& state) const {
    bool changed = false;
    for (const ItemDefinition& definition : catalog.DefinitionList) {
        if (definition.InitialAllocation < 1 || state.Find(definition.ID)) continue;
        state.ItemList.push_back({definition.ID, definition.InitialAllocation});
        state.AddPending(PendingTransaction::Of(definition.ID, definition.InitialAllocation));
        changed = true;
    }
    return changed;
}

bool InventoryRules::InitializeItems(InventoryState& state) const {
    const std::size_t count = state.ItemList.size();
    bool changed = false;
    for (const ItemDefinition& definition : catalog.DefinitionList)
        changed |= definition.InitializeItem(state.FindOrAdd(definition.ID), now);
    return changed || state.ItemList.size() != count;
}

bool InventoryRules::EnforceLimits(InventoryState& state) const {
    bool changed = false;
    for (ItemInstance& item : state.ItemList) {
        const ItemDefinition* definition = catalog.Find(item.DefinitionID);
        if (!definition) continue;
        const int before = definition->GetModifiedQuantity(item, now);
        const int after = definition->EnsureQuantityConstraints(before);
        if (after == before) continue;
        definition->SetQuantity(item, after, now);
        state.AddPending(PendingTransaction::Of(item.DefinitionID, std::int64_t(after) - before));
        changed = true;
    }
    return changed;
}

// ---- Merge ----

InventoryState InventoryRules::MergeState(std::vector<ItemInstance> incoming, const InventoryState& local) const {
    InventoryState merged{
        .ItemList = std::move(incoming), .Transactions = local.Transactions, .Receipts = local.Receipts};
    const auto changes = NetChanges(local.Transactions);
    for (const auto& [id, change] : changes) {
        if (!merged.Find(id)) merged.ItemList.push_back({id, UnlistedAllocation(local, id)});
        ItemInstance& item = merged.FindOrAdd(id);
        const ItemInstance* own = local.Find(id);
        const bool isEnd = own && timeLimitedItems.contains(id);
        const int quantity = isEnd ? ReplayEnd(item, own->RawQuantity, merged.Transactions) : Replayed(item, change);
        catalog.SetQuantity(item, quantity, now);
    }

    for (ItemInstance& item : merged.ItemList)
        if (const ItemInstance* own = local.Find(item.DefinitionID))
            item.MergeMetaData(*own, changes.count(item.DefinitionID));
    EnforceLimits(merged);
    return merged;
}

// A rebuilt inventory doesn't list its initial amounts as pending.  They count after all if the server has none.
int InventoryRules::UnlistedAllocation(const InventoryState& local, const std::string& id) const {
    const ItemDefinition* definition = catalog.Find(id);
    const ItemInstance* own = local.Find(id);
    if (!definition || !own || definition->InitialAllocation < 1) return 0;
    const std::int64_t unexplained = own->RawQuantity - NetChanges(local.Transactions)[id];
    return int(std::clamp<std::int64_t>(unexplained, 0, definition->InitialAllocation));
}

// What was taken here and the incoming amount can't cover is paid by the gives; the rest of such a debt is forgiven.
int InventoryRules::Replayed(const ItemInstance& incoming, std::int64_t change) const {
    const int quantity = catalog.QuantityOf(incoming, now);
    const int sum = std::max(ClampToInt(quantity + change), 0);
    const ItemDefinition* definition = catalog.Find(incoming.DefinitionID);
    return definition ? definition->EnsureQuantityConstraints(sum) : sum;
}

// What was given here lasts as long as it would have on the other device.  The sum of many changes has no time of its
// own: then the later end counts.  The changes become those of the incoming end, since they may be replayed once more
// before they are sent.
int InventoryRules::ReplayEnd(const ItemInstance& incoming, std::int64_t ownEnd,
                              std::vector<PendingTransaction>& transactions) {
    const std::string& id = incoming.DefinitionID;
    std::int64_t end = incoming.RawQuantity, own = ownEnd - NetChanges(transactions)[id];
    for (PendingTransaction& transaction : transactions) {
        const std::int64_t endBefore = end, before = own, change = NetChanges({&transaction, 1})[id];
        own += change;
        if (change < 0)
            end = std::min(end, own);
        else if (change > 0 && transaction.At)
            end = std::max(end, *transaction.At) + own - std::max(before, *transaction.At);
        else if (change > 0)
            end = std::max(end, own);
        if (change > 0) transaction.giveTable[id] += ClampToInt(end - endBefore - change);
        if (change < 0) transaction.takeTable[id] -= ClampToInt(end - endBefore - change);
    }
    return ClampToInt(end);
}

// ---- Payments of another device ----

bool InventoryRules::Withdraw(InventoryState& state,
                              const std::function<bool(const PendingTransaction&)>& isPaidElsewhere) const {
    const std::vector<PendingTransaction> withdrawn = state.TakeOutUnsent(isPaidElsewhere);
    for (const PendingTransaction& payment : withdrawn) std::erase(state.Receipts, payment.Receipt);
    for (const auto& [id, change] : NetChanges(withdrawn)) {
        ItemInstance& item = state.FindOrAdd(id);
        catalog.SetQuantity(item, WithoutWithdrawn(item, change, state), now);
    }
    return !withdrawn.empty();
}

// What the server had, with the other changes since then.  To subtract the payment would take too much if it had not
// fitted in whole beside the other device's.
int InventoryRules::WithoutWithdrawn(const ItemInstance& item, std::int64_t change, const InventoryState& state) const {
    std::int64_t quantity = catalog.QuantityOf(item, now) - change;
    if (state.LastPatch)
        if (auto sent = std::ranges::find(state.LastPatch->Items, item.DefinitionID, &ItemInstance::DefinitionID);
            sent != state.LastPatch->Items.end()) {
            const int atServer = catalog.QuantityOf(*sent, now);
            quantity = timeLimitedItems.contains(item.DefinitionID)  // an end, which the other device has paid for
                           ? std::max<std::int64_t>(quantity, atServer)
                           : atServer + state.UnsentChange(item.DefinitionID);
        }
    const ItemDefinition* definition = catalog.Find(item.DefinitionID);
    const int left = std::max(ClampToInt(quantity), 0);
    return definition ? definition->EnsureQuantityConstraints(left) : left;
}
