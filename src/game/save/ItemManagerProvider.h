#pragma once
#include "packages/InventoryRuntime/ItemManager.h"

// Hands the item manager to the game once it has been loaded.
class ItemManagerProvider : public Tracked {
public:
    explicit ItemManagerProvider(IItemManagerRetriever& retriever) : retriever(retriever) {}

    // Loads the inventory, at the start-up and again after a change of account.  A failure leaves the manager as it
    // was.
    Task<Ref<ItemManager>> Initialise() {
        itemManager = co_await retriever.GetItemManager();
        co_return itemManager;
    }
    Ref<ItemManager> GetItemManager() const { return itemManager; }  // empty before

private:
    IItemManagerRetriever& retriever;
    Ref<ItemManager> itemManager;
};
