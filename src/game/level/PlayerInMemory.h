#pragma once
#include "LevelServices.h"

// A player whom nobody remembers: some coins and boosts, the first level to play, and five lives, which grow back, and
// all at once when the last one is lost.  Each won level brings some coins.
class InventoryInMemory : public IPlayerInventory {
public:
    int GetQuantity(const std::string& item) const override;
    bool TryTake(const std::string& item, int quantity) override;
    void Add(const std::string& item, int quantity) override;

private:
    std::map<std::string, int> quantities = {{"Coin", 12450},
                                             {"Heart", 5},
                                             {"InGameBoostDamageCell", 3},
                                             {"InGameBoostDamageColumn", 1},
                                             {"InGameBoostDamageRow", 5},
                                             {"InGameBoostShuffle", 2},
                                             {"PreGameBoostLineBomb", 3},
                                             {"PreGameBoostAreaBomb", 2}};
};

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

class ProgressInMemory : public ILevelProgress {
public:
    int LevelToPlay() const override { return level; }
    void SetLevelToPlay(int newLevel) override { level = newLevel; }
    std::unique_ptr<IMatchTwoProgressListener> CreateProgressListener(MatchGameSceneController& scene) override;

private:
    int level = 1;
};

class RewardsInMemory : public IMetaGame {
public:
    explicit RewardsInMemory(IPlayerInventory& inventory) : inventory(inventory) {}
    void LevelWon(GameProgressionMode) override { inventory.Add("Coin", coins); }
    std::vector<Item> GetItemsToWin(const Kinds&) const override { return {{"coin", coins}}; }

private:
    static constexpr int coins = 50;
    IPlayerInventory& inventory;
};

struct PlayerInMemory {
    InventoryInMemory inventory;
    LivesInMemory lives{inventory};
    ProgressInMemory progress;
    RewardsInMemory rewards{inventory};
};
