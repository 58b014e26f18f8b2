/*
 * Grants the coins into the currency block, saves, and releases them once the first coin has
 * landed. The destructor calls ShowCoins too, so a flow that is cut short still releases them.
 */
#include "RewardMultiplierRedeemFlow.h"

#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

Routine RewardMultiplierRedeemFlow::Run() {
    if (player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward > 0) co_await UntilLoginHasEnded();
    const int coins = player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward;
    if (coins <= 0) co_return;
    const std::string receipt = player.Model<PlayerBehaviour>()->LevelMultiplierReceipt;
    inventory = &player.Inventory;
    const int blockedBefore = inventory->GetBlockedQuantity("Coin");
    if (inventory->Grant({{"Coin", coins}}, receipt, /*addToCurrencyBlock=*/true) == GrantResult::Refused) co_return;
    // Only the growth belongs to this flow: 100 blocked before and 350 after make 250.
    blockedCoins = inventory->GetBlockedQuantity("Coin") - blockedBefore;
    player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward = 0;
    player.RequestWriteProgressSaveDataToExternal("Reward Multiplier", {.immediate = true});

    co_await FlyUntil(Landing::First,
                      {.type = "Coin", .start = startPoint, .end = targetPoint, .vfxQuantity = blockedCoins});
    ShowCoins();
}

void RewardMultiplierRedeemFlow::ShowCoins() {
    // The exchange leaves 0 behind, so the destructor's call after a finished run subtracts
    // nothing.
    if (inventory && blockedCoins > 0)
        inventory->SubtractItemFromInventoryBlock("Coin", std::exchange(blockedCoins, 0));
}
