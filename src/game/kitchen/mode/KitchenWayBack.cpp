#include "KitchenWayBack.h"

#include "engine/Screen.h"
#include "game/economy/hampers/KitchenCustomisationRewardHamperPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/HomeServices.h"

bool KitchenWayBack::HasPopupToShow() const {
    return kitchen.RewardDueForTaskGroupCompletion() || !kitchen.RewardCustomizationTasksSetId.empty();
}

Routine KitchenWayBack::Run() {
    co_await ShowDialogue();
    Ref<AbstractPopupController> popup;
    Guard("a task group's present", [&] { popup = CreateRewardPopup(); });
    co_await ShowUntilClosed(popup, /*launchInstantly=*/true);
    popup = nullptr;
    Guard("a completed set of the kitchen", [&] { popup = CreateSetCompletePopup(); });
    co_await ShowUntilClosed(popup, /*launchInstantly=*/false);
}

// A line that the mascot does not know shows nothing, and is over at once.
Routine KitchenWayBack::ShowDialogue() {
    const std::string dialogue = std::exchange(dialogueToPlay, "");
    Ref<IHomeMascot> mascot = HomeServices::Current().mascot;
    if (dialogue.empty() || !mascot) co_return;
    Guard("a line of the mascot", [&] { mascot->ShowDialogue(dialogue, /*withAnimations=*/true, 0); });
    co_await Until([mascot] { return !mascot || !mascot->IsShowingDialogue(); });
}

Ref<AbstractPopupController> KitchenWayBack::CreateRewardPopup() const {
    const std::optional<int> reward = kitchen.RewardDueForTaskGroupCompletion();
    if (!reward) return nullptr;
    auto popup = LoadScreen<KitchenCustomisationRewardHamperPopup>(KitchenCustomisationRewardHamperPopup::PopupPath);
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

Routine KitchenWayBack::ShowUntilClosed(Ref<AbstractPopupController> popup, bool launchInstantly) {
    if (!popup) co_return;
    Task<> closed = popup->WhenClosed();
    CurrentScene().PopupManager->LaunchPopup(popup, launchInstantly);
    co_await closed;
}
