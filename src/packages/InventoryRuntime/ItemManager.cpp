/*
 * Carries out transactions on the player's items and reports changed quantities to listeners.
 * Perform validates, limits, applies and saves a transaction, and then raises InventoryChanged.
 * Growth comes without a transaction, so HandleUpdate compares the current quantities with those
 * in growingItems, which hold what listeners were last told. Whatever replaces a state or
 * announces a quantity must keep growingItems in step, or changes are announced twice or missed.
 */
#include "ItemManager.h"

#include "base/Guid.h"

static constexpr auto itemListener = "a listener to the item manager";

// ---- Loading ----

Task<> ItemManager::ReloadData() {
    // Each half has its own guard, so a failed catalogue refresh doesn't stop the inventory. A
    // refresh that throws also skips its reload, and the state held before stays.
    try {
        co_await provider.RefreshCatalog();
        ReloadCatalog();
    } catch (...) { LogError(std::current_exception(), "Exception on ReloadCatalog()"); }
    try {
        co_await provider.RefreshInventory();
        ReloadInventory();
    } catch (...) { LogError(std::current_exception(), "Exception on ReloadInventory()"); }
}

void ItemManager::LoadStoredData() {
    ReloadCatalog();
    ReloadInventory();
}

void ItemManager::ReloadCatalog() {
    catalogState = provider.LoadCatalog();
    // Noted before the event, so that the quantities of a new state are the baseline and are not
    // announced as growth. Both loads do this, since the list stays empty until both states are
    // present.
    NoteGrowingItems();
    CatalogLoaded.RaiseGuarded(itemListener);
}

void ItemManager::SetInventoryState(InventoryState state) {
    inventoryState = std::move(state);
    NoteGrowingItems();
    InventoryLoaded.RaiseGuarded(itemListener);
}

// ---- Looking up ----

const ItemDefinition* ItemManager::FetchDefinition(std::string_view definitionId) const {
    return catalogState ? catalogState->Find(definitionId) : nullptr;
}

const ItemInstance* ItemManager::FetchInstanceMatchingDefinition(std::string_view definitionId) const {
    return inventoryState ? inventoryState->Find(definitionId) : nullptr;
}

int ItemManager::GetQuantity(std::string_view itemId) const {
    const ItemInstance* item = FetchInstanceMatchingDefinition(itemId);
    return item && catalogState ? catalogState->QuantityOf(*item, provider.deviceTime()) : 0;
}

int ItemManager::RoomFor(std::string_view itemId) const {
    const ItemDefinition* definition = FetchDefinition(itemId);
    const std::optional<int> most = definition ? definition->MaxValue() : std::nullopt;
    // With a maximum of 5, 3 owned leave room for 2, and 7 owned leave 0. Computed in 64 bits,
    // since INT_MAX minus a negative quantity would not fit an int.
    return ClampToInt(std::max<std::int64_t>(most.value_or(INT_MAX) - std::int64_t(GetQuantity(itemId)), 0));
}

bool ItemManager::HasReceipt(const std::string& receipt) const {
    // An empty receipt means that there is none, so it never counts as paid.
    return !receipt.empty() && inventoryState && inventoryState->HasReceipt(receipt);
}

void ItemManager::ForgetReceipts(const std::string& start) {
    if (!IsReady() || inventoryState->Receipts.empty()) return;
    inventoryState->ForgetReceipts(start);
    provider.SaveInventory(*inventoryState);
}

// ---- Transactions ----

TransactionResult ItemManager::Perform(const InventoryTransactionBuilder& transaction) {
    // Nothing has been changed up to here, so a refusal needs no undoing.
    if (auto errors = Validate(transaction); !errors.empty()) return std::unexpected(std::move(errors));
    PendingTransaction applied = WithImplicitLimits(transaction);
    const bool hasReceipt = !applied.Receipt.empty();
    // The limits can leave nothing to do. That is a success, without a save or an event.
    if (applied.giveTable.empty() && applied.takeTable.empty() && !hasReceipt) return {};

    // The caller marks a receipt as paid in another file, so a payment that is not on the disk must not count.
    std::optional<InventoryState> before = hasReceipt ? inventoryState : std::nullopt;
    const ItemTable<int> previous = Apply(std::move(applied));
    // Without a receipt a failed save is no refusal: the change stays in memory and HandleUpdate
    // asks the provider to repeat the save.
    if (!provider.SaveInventory(*inventoryState) && before) {
        inventoryState = std::move(before);
        provider.SaveInventory(*inventoryState);  // a provider keeps in memory what it could not write
        return std::unexpected(std::vector{"Receipt " + transaction.receipt + " could not be saved"});
    }
    // All growing items are brought up to date before the first listener runs. Otherwise the next
    // HandleUpdate would announce this change again as growth.
    for (const auto& [id, quantity] : previous)
        if (growingItems.count(id)) growingItems[id] = GetQuantity(id);
    for (const auto& [id, quantity] : previous) InventoryChanged.RaiseGuarded(itemListener, id, quantity);
    return {};
}

// Relies on the builder's netting: an id is in one table only, so its change can be checked alone
// against the current quantity.
std::vector<std::string> ItemManager::Validate(const InventoryTransactionBuilder& transaction) const {
    if (!IsReady()) return {"The inventory is not loaded"};
    if (HasReceipt(transaction.receipt)) return {"Receipt " + transaction.receipt + " is already paid"};

    std::vector<std::string> errors;
    auto check = [&](const std::string& id, std::int64_t change, bool mustBeOwned) {
        const ItemDefinition* definition = FetchDefinition(id);
        if (!definition) return errors.push_back("Item " + id + " is undefined");
        if (mustBeOwned && !inventoryState->Find(id)) return errors.push_back("Player does not have item " + id);
        std::ranges::move(definition->ValidateAmountChange(GetQuantity(id), change), std::back_inserter(errors));
    };
    // Takes are checked as negative changes and need an existing instance; a give may create one.
    for (const auto& [id, quantity] : transaction.takeTable) check(id, -quantity, true);
    for (const auto& [id, quantity] : transaction.giveTable) check(id, quantity, false);
    return errors;
}

// No quantity falls below zero, even without a minimum in the catalogue.
PendingTransaction ItemManager::WithImplicitLimits(const InventoryTransactionBuilder& transaction) const {
    PendingTransaction limited{.Receipt = transaction.receipt};
    if (!limited.Receipt.empty()) limited.PaymentId = Guid::New().ToText().substr(0, 8);
    // Taking 5 of 3 becomes taking 3. An entry that the limit cuts to zero is dropped, but one
    // that asked for 0 stays, and Apply then adds a missing instance.
    for (const auto& [id, quantity] : transaction.takeTable)
        if (auto taken = std::min<std::int64_t>(quantity, GetQuantity(id)); taken != 0 || quantity == 0)
            limited.takeTable[id] = ClampToInt(taken);
    // A give can be negative and is limited in the same way: -5 with 3 owned becomes -3.
    for (const auto& [id, quantity] : transaction.giveTable)
        if (auto given = std::max(quantity, -std::int64_t(GetQuantity(id))); given != 0 || quantity == 0)
            limited.giveTable[id] = ClampToInt(given);
    provider.NoteTime(limited);
    return limited;
}

// One with a receipt is listed also if it has no items: the player's other devices learn from it what is paid.
ItemTable<int> ItemManager::Apply(PendingTransaction transaction) {
    // One moment serves for reading and for setting, so no increment falls between the two.
    const DateTime now = provider.deviceTime();
    ItemTable<int> previous;
    for (const auto& [id, change] : NetChanges({&transaction, 1})) {
        ItemInstance& item = inventoryState->FindOrAdd(id);
        previous[id] = catalogState->QuantityOf(item, now);
        // The change is added to the quantity with its growth, not to the raw one, because
        // SetQuantity takes the growth off the timer.
        catalogState->SetQuantity(item, ClampToInt(previous[id] + change), now);
    }
    const bool hasReceipt = !transaction.Receipt.empty();
    // Receipt, amounts and pending entry enter the same state before Perform saves it, so one
    // write holds them all. The receipt is copied before the transaction is moved away.
    if (hasReceipt) inventoryState->AddReceipt(transaction.Receipt);
    if (hasReceipt || !previous.empty()) inventoryState->AddPending(std::move(transaction));
    return previous;
}

// ---- Growth ----

void ItemManager::NoteGrowingItems() {
    growingItems.clear();
    if (!IsReady()) return;
    for (const ItemDefinition& definition : catalogState->DefinitionList)
        if (definition.Accumulation()) growingItems[definition.ID] = GetQuantity(definition.ID);
}

void ItemManager::HandleUpdate(float elapsedSeconds) {
    // Starts at 0, so the first update already asks, and after that about every ten seconds.
    if (secondsUntilRetry -= elapsedSeconds; secondsUntilRetry <= 0) {
        secondsUntilRetry = 10;
        provider.RepeatFailedSave();
    }
    ItemTable<int> grown;
    // Changes are collected first and announced afterwards, since a listener may start a
    // transaction or a load that alters growingItems during the loop. The old quantity is swapped
    // out here and becomes the event's previous quantity.
    for (auto& [id, announced] : growingItems)
        if (int quantity = GetQuantity(id); quantity != announced) grown[id] = std::exchange(announced, quantity);
    for (const auto& [id, previous] : grown) InventoryChanged.RaiseGuarded(itemListener, id, previous);
}
