/*
 * Plays what is due after furnishing as one routine, each step awaited before the next. The line
 * and the set's id are emptied as they are taken, so neither comes twice, even if its step fails;
 * whether a present is due is only read here.
 */
#include "KitchenWayBack.h"

#include "engine/Screen.h"
#include "game/economy/hampers/KitchenCustomisationRewardHamperPopup.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/StepWaits.h"

bool KitchenWayBack::HasPopupToShow() const {
    return kitchen.RewardDueForTaskGroupCompletion() || !kitchen.RewardCustomizationTasksSetId.empty();
}

Routine KitchenWayBack::Run() {
    co_await ShowDialogue();
    Ref<AbstractPopupController> popup;
    Guard("a task group's present", [&] { popup = CreateRewardPopup(); });
    co_await OpenAndWait(popup, /*launchInstantly=*/true);
    // Without this, a failure in the next step would leave the present's popup here, to be opened
    // a second time.
    popup = nullptr;
    Guard("a completed set of the kitchen", [&] { popup = CreateSetCompletePopup(); });
    co_await OpenAndWait(popup);
}

// A line that the mascot does not know shows nothing, and is over at once.
Routine KitchenWayBack::ShowDialogue() {
    const std::string dialogue = std::exchange(dialogueToPlay, "");
    Ref<IHomeMascot> mascot = HomeServices::Current().mascot;
    if (dialogue.empty() || !mascot) co_return;
    Guard("a line of the mascot", [&] { mascot->ShowDialogue(dialogue, /*withAnimations=*/true, 0); });
    // The mascot can go away while it speaks; that ends the wait, too.
    co_await Until([mascot] { return !mascot || !mascot->IsShowingDialogue(); });
}

Ref<AbstractPopupController> KitchenWayBack::CreateRewardPopup() const {
    const std::optional<int> reward = kitchen.RewardDueForTaskGroupCompletion();
    if (!reward) return nullptr;
    auto popup = LoadScreen<KitchenCustomisationRewardHamperPopup>(KitchenCustomisationRewardHamperPopup::PopupPath);
    // The popup exists from here on, and until it is returned nobody else can remove it, hence the
    // clean-up before the error goes on.
    try {
        popup->SetupReward(*reward);
    } catch (...) {
        popup->Object().Destroy();
        throw;
    }
    return popup;
}

Ref<AbstractPopupController> KitchenWayBack::CreateSetCompletePopup() {
    const std::string set = std::exchange(kitchen.RewardCustomizationTasksSetId, "");
    return set.empty() || !kitchen.createSetCompletePopup ? nullptr : kitchen.createSetCompletePopup(set);
}
