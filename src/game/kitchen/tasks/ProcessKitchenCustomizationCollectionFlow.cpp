/*
 * Runs the kitchen's part of what follows a level: collected cash first, then at most one task
 * popup, then a wait while the player is in the kitchen. Run stays suspended until the player has
 * left the mode.
 */
#include "ProcessKitchenCustomizationCollectionFlow.h"

#include "CustomizationTasksPopup.h"
#include "engine/Engine.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/menu/steps/StepWaits.h"
#include "game/menu/topmenu/KitchenCashView.h"
#include "game/save/Player.h"

static constexpr int lastLevelWithoutFlight = 4;

Routine ProcessKitchenCustomizationCollectionFlow::Run() {
    CollectCash();
    // Remembered now, because creating the popup marks the ceremony as shown.
    const bool isNewSet = kitchen.CanShowNewSetCeremony();
    if (!isNewSet && !kitchen.CanShowTasksReminderPopup()) co_return;
    // Added before the popup opens, so that the end of the set flow cannot be missed.
    if (kitchen.mode)
        kitchen.mode->KitchenSetCompleteFlowEnded.Add(
            this, &ProcessKitchenCustomizationCollectionFlow::OnSetCompleteFlowEnded);
    co_await Announce([&] {
        if (!isNewSet) kitchen.TaskReminderPopupShown();
        return CustomizationTasksPopup::Create(isNewSet ? "NewSetRevealing" : "AutoTasksReminderPopup");
    });
    co_await WaitForKitchen();
}

void ProcessKitchenCustomizationCollectionFlow::CollectCash() {
    const int quantity = kitchen.GetCollectedQuantityPreviousLevel();
    kitchen.ResetCollectedQuantityPreviousLevel();
    auto counter = Engine::Current().Root().GetInChildren<KitchenCashView>();
    // Cash flies from reached level 5 on; at level 4, or with a quantity of 0, the views are
    // updated at once.
    if (quantity > 0 && counter && player.ReachedLevel() > lastLevelWithoutFlight) {
        FlyMeanwhile({.type = "Cash",
                      .start = startPoint,
                      .end = counter->VfxTargetObject(),
                      .vfxQuantity = quantity,
                      .OnLastComplete = [kitchen = Ref(&kitchen)] {
                          kitchen->UpdateTasksBadge(true);
                          kitchen->UpdateCashView();
                      }});
    } else {
        // Cleared before the badge update, or the badge would hide its number.
        kitchen.inScene.WaitForAnimation = false;
        kitchen.UpdateTasksBadge(false);
        kitchen.UpdateCashView();
    }
}

// A purchase has led into the mode.  It ends after the presents, and the player may stay on to furnish.
Routine ProcessKitchenCustomizationCollectionFlow::WaitForKitchen() {
    auto isFurnishing = [this] { return kitchen.mode && kitchen.mode->Mode() != CustomizationMode::eNone; };
    // The popup was closed without a step into the kitchen, so there is nothing to wait for.
    if (!isFurnishing()) co_return;
    while (kitchen.mode && !hasSetFlowEnded) co_await NextFrame();
    while (isFurnishing()) co_await NextFrame();
}
