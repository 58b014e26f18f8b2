/*
 * Sets lives, coins and boosts from debug rows. Setters turn the wanted number into a difference
 * from the present one, then add or take just that much through the inventory or the lives
 * controller. The row builders add nothing where the player or the controller does not exist.
 */
#include "InventoryCheats.h"

#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/Refs.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "packages/DebugMenuSystem/DebugRows.h"

static int ShownQuantity(const std::string& item) { return Project().Player->Inventory.GetShownQuantity(item); }

void SetShownQuantity(const std::string& item, std::int64_t quantity) {
    // The clamp works in 64 bits before the cast, so 5'000'000'000 becomes 2'147'483'647 instead
    // of wrapping. With 30 shown and 12 wanted, 18 are taken.
    const int change =
        int(std::clamp<std::int64_t>(quantity, 0, std::numeric_limits<int>::max())) - ShownQuantity(item);
    if (change > 0) Project().Player->Inventory.Add(item, change);
    if (change < 0) Project().Player->Inventory.TryTake(item, -change);
}

// Through the controller, so that the timer starts: lives taken past it would grow back at once.
void SetLivesNumber(int target) {
    // The controller must exist here; AddLivesEditor adds its row only if it does.
    PlayerLivesController& lives = *MenuServices::Current().lives.As<PlayerLivesController>();
    const int change = std::max(target, 0) - lives.Lives();
    if (change > 0) lives.AwardExtraLives(change);
    if (change < 0) lives.DeductLives(-change);
}

void AddLivesEditor(DebugRows& rows) {
    if (Ref<PlayerLivesController> lives = MenuServices::Current().lives.As<PlayerLivesController>())
        rows.AddIntValueEditor("Lives", lives->Lives(), 0, lives->LivesSettings().softMaxLives, SetLivesNumber);
}

void AddCoinsEditor(DebugRows& rows) {
    if (!Project().Player) return;  // in the launcher
    rows.AddIntValueEditor("Coins", ShownQuantity("Coin"), 0, 999'999,
                           [](int coins) { SetShownQuantity("Coin", coins); });
}

void AddBoostEditors(DebugRows& rows) {
    if (!Project().Player) return;
    // The present quantity is read at the time of the edit: entering 5 with 20 shown gives 25. The
    // sum is in 64 bits and is clamped by the setter.
    for (const char* boost : ItemCurrencyId::AllBoosts)
        rows.AddIntValueEditor(boost, ShownQuantity(boost), 0, 9999,
                               [=](std::int64_t more) { SetShownQuantity(boost, ShownQuantity(boost) + more); });
}

void AddRemoveAllBoostsButton(DebugRows& rows) {
    if (!Project().Player) return;
    rows.AddButton("Remove All Boosts", [] {
        for (const char* boost : ItemCurrencyId::AllBoosts) SetShownQuantity(boost, 0);
    });
}
