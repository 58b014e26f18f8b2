#include "ProcessPiggyBankCollectionFlow.h"

#include "game/menu/steps/StepWaits.h"

Routine ProcessPiggyBankCollectionFlow::Run() {
    if (!hud || !bank.HasActivePiggyBankEvent() || bank.CoinsNotSeenYet() == 0) co_return;
    co_await FlyUntil(Landing::Last, {.type = "PiggyBankCoin",
                                      .start = startPoint,
                                      .end = &hud->Object(),
                                      .vfxQuantity = bank.GetLastAddedCoinAmount(),
                                      .OnFirstComplete = [this] {
                                          if (hud && bank.IsPiggyBankFull()) hud->StartBounceCoins();
                                      }});
    bank.ResetCollectedQuantityPreviousLevel();
    if (hud && bank.IsPiggyBankFull()) hud->EndBounceCoins();
}
