#pragma once
#include "GameDataModelProvider.h"
#include "IPlayerInventory.h"

// What keeps the amounts behind the player's inventory.
class IInventoryEngine : public Tracked {
public:
    using Result = std::expected<void, std::vector<std::string>>;  // why it was refused
    virtual int GetQuantity(const std::string& item) const = 0;
    virtual Result TryAddItem(const std::string& item, int quantity) = 0;
    virtual Result TryRemoveItem(const std::string& item, int quantity) = 0;
};

// Adds the blocked amounts, which live in memory only, to the engine.  Without an engine the player owns nothing.
class PlayerInventory : public IPlayerInventory {
public:
    explicit PlayerInventory(GameDataModelProvider& models) : models(models) {}
    Ref<IInventoryEngine> engine;

    int GetQuantity(const std::string& item) const override { return engine ? engine->GetQuantity(item) : 0; }
    int GetBlockedQuantity(const std::string& item) const override;
    bool TryTake(const std::string& item, int quantity) override;
    bool Add(const std::string& item, int quantity, bool addToCurrencyBlock = false) override;
    void AddItemToInventoryBlock(const std::string& item, int quantity) override;
    void SubtractItemFromInventoryBlock(const std::string& item, int quantity) override;

private:
    void ChangeBlock(const std::string& item, std::int64_t change);
    void Announce(const std::string& item) { OnItemChanged.RaiseGuarded("a listener to the inventory", item); }
    void CheckForPotentialSpender();

    GameDataModelProvider& models;
    std::map<std::string, int> itemBlocks;
};
