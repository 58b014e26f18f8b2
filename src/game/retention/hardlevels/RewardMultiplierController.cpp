/*
 * Works out the extra coins of a level from its difficulty and keeps the unclaimed sum in the
 * player's save model. A win adds to the sum and leaves a receipt beside it; entering or losing a
 * level sets the sum to zero. The same amount feeds the lists of things to win or lose, while the
 * tag goes by the difficulty that it is given.
 */
#include "RewardMultiplierController.h"

#include "RewardMultiplierTagView.h"
#include "base/Guid.h"
#include "game/level/LevelConfigurationDataProvider.h"
#include "game/save/models/player/PlayerBehaviour.h"

int RewardMultiplierController::GetCoinsForDifficulty(LevelSelectionUI difficulty) const {
    if (difficulty == LevelSelectionUI::VeryHard) return settings.CoinsPerSuperHardLevel;
    return difficulty == LevelSelectionUI::Hard ? settings.CoinsPerHardLevel : 0;
}

// The hard level that waits at home has nothing to do with those of the side map, nor with a mini-game.
int RewardMultiplierController::CoinsOfThisLevel() const {
    return IsOnSideMap() || game.isPlayingMiniGame() ? 0 : GetCoinsForDifficulty(levels.GetLevelSelectionUI());
}

// A level that is won on two devices pays once.  After the last one, earlier levels return, and pay each time.
void RewardMultiplierController::LevelWon(GameProgressionMode) {
    const int coins = CoinsOfThisLevel();
    // A level without extra coins leaves the earlier receipt as it is.
    if (coins == 0) return;
    UnclaimedCoins() += coins;
    const int reached = game.player.ReachedLevel();
    // The index gives the same receipt on each device, whereas a new Guid makes every later win
    // distinct.
    const bool isFirstWin = reached <= levels.GetLevelCount() && reached == game.player.LevelToPlay();
    game.player.Model<PlayerBehaviour>()->LevelMultiplierReceipt =
        "multiplier:" + (isFirstWin ? std::to_string(levels.LevelIndex()) : Guid::New().ToText());
}

int& RewardMultiplierController::UnclaimedCoins() const {
    // A reference into the model, so that callers change the stored sum itself, even from const
    // methods.
    return game.player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward;
}

void RewardMultiplierController::GetItemsToLose(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (HasItemsToLose() && HasFlags(accepted, WinLossRewardIconFlag::MultiplierCoinReward))
        items.push_back({"coin", CoinsOfThisLevel()});
}

void RewardMultiplierController::ShowRewardMultiplierTag(SceneObject& place, LevelSelectionUI difficulty) {
    // Unlike CoinsOfThisLevel, this does not ask whether a mini-game is being played.
    if (difficulty == LevelSelectionUI::Default || IsOnSideMap()) return;
    const int coins = GetCoinsForDifficulty(difficulty);
    std::vector<RewardMultiplierTagView::Extra> extras;
    if (settings.EnableEventsMultiplier)
        for (const auto& event : game.hub.GetAllActiveMultiplierEvents())
            extras.push_back({event->CurrencySprite(), event->GetEventCurrencyAmountForDifficulty(difficulty)});
    if (coins < 1 && extras.empty()) return;
    // Coins are listed only if no event adds an entry. With 50 coins and two events the list holds
    // the two events, and the 50 goes to Setup as the number.
    if (extras.empty()) extras.push_back({"coin", coins});
    LoadScreen<RewardMultiplierTagView>(RewardMultiplierTagView::path, &place)->Setup(coins, extras);
}
