#pragma once
#include "IInventoryProvider.h"
#include "InventoryTransactionBuilder.h"
#include "packages/services/ServiceManager.h"

// Holds the catalogue and the player's items, and changes quantities only by transactions.  Each one is checked
// against the catalogue, applied, listed as pending, saved and announced before it returns.
class ItemManager : public IService {
public:
    explicit ItemManager(IInventoryProvider& provider) : provider(provider) {}

    bool IsReady() const { return catalogState && inventoryState; }
    Task<> ReloadData();    // lets the provider refresh its files, and loads them
    void LoadStoredData();  // loads them as they are

    // Don't keep what these return: a load or an answer of the server replaces it.
    const ItemDefinition* FetchDefinition(std::string_view definitionId) const;
    const ItemInstance* FetchInstanceMatchingDefinition(std::string_view definitionId) const;
    const CatalogState& GetCatalogState() const { return catalogState.value(); }
    const InventoryState& GetInventoryState() const { return inventoryState.value(); }
    void SetInventoryState(InventoryState state);

    int GetQuantity(std::string_view itemId) const;  // 0 without an instance
    int RoomFor(std::string_view itemId) const;      // how many more the player may own
    bool HasReceipt(const std::string& receipt) const;
    void ForgetReceipts(const std::string& start);  // those that begin so may be paid again

    InventoryTransactionBuilder NewTransaction() { return InventoryTransactionBuilder(*this); }
    Task<> WaitForPendingTransactionsCompleteAsync() { return provider.WaitForPendingTransactionsCompleteAsync(); }

    void HandleUpdate(float elapsedSeconds) override;  // announces what has grown

    Event<std::string, int> InventoryChanged;  // the item's id and its previous quantity, by a transaction or growth
    Event<> InventoryLoaded, CatalogLoaded;    // a new state is in place

private:
    friend InventoryTransactionBuilder;
    TransactionResult Perform(const InventoryTransactionBuilder& transaction);
    std::vector<std::string> Validate(const InventoryTransactionBuilder& transaction) const;
    PendingTransaction WithImplicitLimits(const InventoryTransactionBuilder& transaction) const;
    ItemTable<int> Apply(PendingTransaction transaction);  // returns the previous quantities
    void ReloadCatalog();
    void ReloadInventory() { SetInventoryState(provider.LoadInventory()); }
    void NoteGrowingItems();

    IInventoryProvider& provider;
    std::optional<CatalogState> catalogState;
    std::optional<InventoryState> inventoryState;
    ItemTable<int> growingItems;  // with their quantities as last announced
    float secondsUntilRetry = 0;  // of a save that has failed
};

class IItemManagerRetriever {
public:
    virtual ~IItemManagerRetriever() = default;
    virtual Task<Ref<ItemManager>> GetItemManager() = 0;  // ready
};
