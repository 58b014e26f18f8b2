#pragma once
#include "RewardMultiplierSettingsModel.h"
#include "game/progression/EventController.h"

class LevelConfigurationDataProvider;

// Pays extra coins for a hard level.  They are earned with the win and paid at home; the next level that is entered
// forgets those that were not collected.
class RewardMultiplierController : public EventController, public IRewardMultiplierTagProvider {
public:
    RewardMultiplierController(const Surroundings& game, const LevelConfigurationDataProvider& levels)
        : EventController(game),
          levels(levels) {}

    int GetCoinsForDifficulty(LevelSelectionUI difficulty) const;
    void ShowRewardMultiplierTag(SceneObject& place, LevelSelectionUI difficulty) override;

    bool IsActive() const override { return true; }
    void LevelEntered(GameProgressionMode) override { UnclaimedCoins() = 0; }
    void LevelWon(GameProgressionMode) override;
    void LevelLost(GameProgressionMode) override { UnclaimedCoins() = 0; }

    bool HasItemsToLose() const override { return CoinsOfThisLevel() > 0; }
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void GetItemsToWin(WinLoseItems& items, const AcceptedIcons& accepted) const override {
        GetItemsToLose(items, accepted);
    }

private:
    void UpdateSettings() override { settings = game.remoteSettings.GetDataModelCopy<RewardMultiplierSettingsModel>(); }
    int CoinsOfThisLevel() const;
    int& UnclaimedCoins() const;

    const LevelConfigurationDataProvider& levels;
    RewardMultiplierSettingsModel settings;
};
