#include "RewardMultiplierController.h"

#include "RewardMultiplierTagView.h"
#include "game/level/LevelConfigurationDataProvider.h"
#include "game/save/models/player/PlayerBehaviour.h"

int RewardMultiplierController::GetCoinsForDifficulty(LevelSelectionUI difficulty) const {
    if (difficulty == LevelSelectionUI::VeryHard) return settings.CoinsPerSuperHardLevel;
    return difficulty == LevelSelectionUI::Hard ? settings.CoinsPerHardLevel : 0;
}

int RewardMultiplierController::CoinsOfThisLevel() const { return GetCoinsForDifficulty(levels.GetLevelSelectionUI()); }

int& RewardMultiplierController::UnclaimedCoins() const {
    return game.player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward;
}

void RewardMultiplierController::GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (HasItemsToLose() && HasFlags(accepted, WinLossRewardIconFlag::MultiplierCoinReward))
        items.push_back({"coin", CoinsOfThisLevel()});
}

void RewardMultiplierController::ShowRewardMultiplierTag(SceneObject& place, LevelSelectionUI difficulty) {
    if (difficulty == LevelSelectionUI::Default) return;
    const int coins = GetCoinsForDifficulty(difficulty);
    std::vector<RewardMultiplierTagView::Extra> extras;
    if (settings.EnableEventsMultiplier)
        for (const auto& event : game.hub.GetAllActiveMultiplierEvents())
            extras.push_back({event->CurrencySprite(), event->GetEventCurrencyAmountForDifficulty(difficulty)});
    if (coins < 1 && extras.empty()) return;
    if (extras.empty()) extras.push_back({"coin", coins});
    LoadScreen<RewardMultiplierTagView>(RewardMultiplierTagView::path, &place)->Setup(coins, extras);
}
