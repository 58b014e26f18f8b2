/*
 * Pays a fixed number of coins into the inventory for a won level and announces the same number
 * beforehand. Both use one constant, so promise and payment agree. The inventory is held by
 * reference and must outlive this object.
 */
#pragma once
#include "LevelServices.h"
#include "game/save/IPlayerInventory.h"

// A stand-in: each won level brings some coins.
class RewardsInMemory : public IMetaGameFeature, public ILevelResultListener, public IWinLoseItemsProvider {
public:
    explicit RewardsInMemory(IPlayerInventory& inventory) : inventory(inventory) {}
    void LevelWon(GameProgressionMode) override { inventory.Add("Coin", coins); }
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons&) const override { items.push_back({"coin", coins}); }

private:
    static constexpr int coins = 50;
    IPlayerInventory& inventory;
};
