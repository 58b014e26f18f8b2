#pragma once
#include "LevelServices.h"
#include "game/save/IPlayerInventory.h"

// Stand-ins: five lives, which grow back, and all at once when the last one is lost.  Each won level brings some coins.
class LivesInMemory : public IPlayerLivesController {
public:
    explicit LivesInMemory(IPlayerInventory& inventory) : inventory(inventory) {}
    PlayerLivesMode GetLivesState() const override;
    std::int64_t GetTimeOfNextLifeAward() const override { return timeOfNextLife; }
    void TrySetLifeDeductionPromise() override { isPromised = true; }
    void ResetLifeDeductionPromises() override { isPromised = false; }
    void ApplyLifeDeductionPromises() override;

private:
    Task<> GrowBack();
    IPlayerInventory& inventory;
    bool isPromised = false;
    std::int64_t timeOfNextLife = 0;  // 0: none is missing
};

class RewardsInMemory : public IMetaGameFeature, public ILevelResultListener, public IWinLoseItemsProvider {
public:
    explicit RewardsInMemory(IPlayerInventory& inventory) : inventory(inventory) {}
    void LevelWon(GameProgressionMode) override { inventory.Add("Coin", coins); }
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons&) const override { items.push_back({"coin", coins}); }

private:
    static constexpr int coins = 50;
    IPlayerInventory& inventory;
};
