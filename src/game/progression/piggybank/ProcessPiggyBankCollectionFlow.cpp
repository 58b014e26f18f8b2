#include "ProcessPiggyBankCollectionFlow.h"

#include "game/menu/steps/StepWaits.h"

Routine ProcessPiggyBankCollectionFlow::Run() {
    if (!hud || !bank.HasActivePiggyBankEvent() || !bank.HasRoomForPreviousLevel()) co_return;
    const int coins = bank.GetLastAddedCoinAmount();
    bank.ResetCollectedQuantityPreviousLevel();
    co_await FlyUntil(Landing::Last, {.type = "PiggyBankCoin",
                                      .start = startPoint,
                                      .end = &hud->Object(),
                                      .vfxQuantity = coins,
                                      .OnFirstComplete = [this] {
                                          if (hud && bank.IsPiggyBankFull()) hud->StartBounceCoins();
                                      }});
    if (hud && bank.IsPiggyBankFull()) hud->EndBounceCoins();
}
