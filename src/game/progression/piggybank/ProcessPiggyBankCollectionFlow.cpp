/*
 * Starts the flight of the last level's coins to the medallion and ends without waiting for them;
 * callbacks do the rest as they land.
 */
#include "ProcessPiggyBankCollectionFlow.h"

#include "game/menu/steps/StepWaits.h"

Routine ProcessPiggyBankCollectionFlow::Run() {
    if (!hud || !bank.HasActivePiggyBankEvent() || bank.CoinsNotSeenYet() == 0) co_return;
    // The quantity is what the level earned: with room for 5 of 20 coins it is still 20.
    FlyMeanwhile({.type = "PiggyBankCoin",
                  .start = startPoint,
                  .end = &hud->Object(),
                  .vfxQuantity = bank.GetLastAddedCoinAmount(),
                  .OnFirstComplete =
                      [hud = hud, bank = Ref(&bank)] {
                          if (hud && bank->IsPiggyBankFull()) hud->StartBounceCoins();
                      },
                  .OnLastComplete =
                      [hud = hud, bank = Ref(&bank)] {
                          // From here on the medallion counts the coins it had held back.
                          bank->ResetCollectedQuantityPreviousLevel();
                          if (hud && bank->IsPiggyBankFull()) hud->EndBounceCoins();
                      }});
    co_return;
}
