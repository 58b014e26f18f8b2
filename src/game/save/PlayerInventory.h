#pragma once
#include "GameDataModelProvider.h"
#include "IPlayerInventory.h"

class InventoryTransactionBuilder;
class ItemManager;

// Adds the blocked amounts, which live in memory only, to the item manager.  Without one the player owns nothing.
class PlayerInventory : public IPlayerInventory {
public:
    explicit PlayerInventory(GameDataModelProvider& models) : models(models) {}
    void SetItemManager(Ref<ItemManager> manager);
    // After a change of account the items are the new player's at once, but the save only after the reload.  What the
    // old save leads to until then is refused.
    std::function<bool()> isSaveOfSamePlayer = [] { return true; };

    std::function<bool(const std::string& receipt)> isInSharedRecord = [](auto&) { return false; };
    Event<> OnReceiptPaid;  // before the caller goes on

    int GetQuantity(const std::string& item) const override;
    int GetBlockedQuantity(const std::string& item) const override;
    GrantResult Grant(const std::vector<ItemQuantity>& items, const std::string& receipt,
                      bool addToCurrencyBlock) override;
    bool TryExchange(const std::vector<ItemQuantity>& takes, const std::vector<ItemQuantity>& gives) override;
    // For what the save then marks as bought: a receipt is paid only once, also if the game was killed before that
    // mark.
    bool IsPaidElsewhere(const std::string& receipt) const;  // on another of the player's devices
    bool TryPayOnce(const ItemQuantity& price, const std::string& receipt);

    void ForgetReceipts(const std::string& start = "") override;
    void AddItemToInventoryBlock(const std::string& item, int quantity) override;
    void SubtractItemFromInventoryBlock(const std::string& item, int quantity) override;

private:
    int WhatFits(const std::string& item, std::int64_t quantity) const;
    bool CanChange() const { return itemManager && isSaveOfSamePlayer(); }
    bool Exchange(const std::vector<ItemQuantity>& takes, const std::vector<ItemQuantity>& gives,
                  const std::string& receipt);
    bool Perform(InventoryTransactionBuilder& transaction);
    void ChangeBlock(const std::string& item, std::int64_t change);
    void Announce(const std::string& item);
    void AnnounceOutsideChanges();
    void CheckForPotentialSpender();

    GameDataModelProvider& models;
    Ref<ItemManager> itemManager;
    std::map<std::string, int> itemBlocks, announcedQuantities;
    bool isPerforming = false;
};
