/*
 * Runs the button of one customization category. It registers with the kitchen controller and
 * starts out hidden; from then on UpdateState derives the padlock and the dot from the category's
 * options, while ShowButton and HideButton switch it with animations. A single routine,
 * deactivation, stands for a pop-out in progress, and both showing and hiding stop it first. A
 * click leads to the option drawer, or to a popup while the slot is locked.
 */
#include "CustomizeCategoryButton.h"

#include "engine/Animator.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/KitchenCashPopups.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"

void CustomizeCategoryButton::RegisterButtonInController(
    KitchenCustomizationController& kitchenCustomizationController) {
    controller = &kitchenCustomizationController;
    controller->inScene.RegisterCategoryButton(this);
    Object().SetActive(false);
}

void CustomizeCategoryButton::Destroyed() {
    if (controller) controller->inScene.UnregisterCategoryButton(this);
}

void CustomizeCategoryButton::UpdateState() {
    // The lock starts as true and falls with the first option that is not Locked: Locked then New
    // gives true, then false, and hasNew becomes true. A category with nothing but a none option
    // therefore stays locked.
    isLocked = true;
    bool hasNew = false;
    for (const CustomizationOptionModel& option :
         controller->CustomizationOptionsOfCategory(CustomizationCategory).options) {
        // The none option is no look to own, so it must neither open the padlock nor light the
        // dot.
        if (controller->GetOptionData(option.OptionID)->IsNoneOption) continue;
        isLocked &= option.OptionState == CustomizationOptionState::Locked;
        hasNew |= option.OptionState == CustomizationOptionState::New;
    }
    lockedView->SetActive(isLocked);
    unlockedView->SetActive(!isLocked);
    newOptionDot->SetActive(hasNew);
    animator->SetBool("IsUnlocked", !isLocked);
}

bool CustomizeCategoryButton::IsOnOpenPage() const {
    auto home = HomeServices::Current().screen;
    return home && home->Pager().TabIndex() == navigationIndex;
}

void CustomizeCategoryButton::ShowButton() {
    // This has to be read before ClearRoutine stops the routine. A button that is still popping
    // out counts as gone, so it pops up again.
    const bool isGone = !Object().IsActiveSelf() || !deactivation.IsEnded();
    ClearRoutine();
    animator->SetBool("IsUnlocked", !isLocked);
    bool isShown = IsOnOpenPage() && !(controller->mode && controller->mode->IsDrawerOpen());
    Object().SetActive(isShown);
    // A button that was already standing there is left alone, so repeated calls do not restart its
    // animation.
    if (isShown && isGone) animator->Play("CustomizeButtonPopUp");
}

void CustomizeCategoryButton::HideButton() {
    ClearRoutine();
    const bool isGrowing = animator->IsPlaying("CustomizeButtonPopUp");  // for the drawer that opens in the same frame
    // An object that is inactive, be it through a parent, has no pop-out to show and is switched
    // off at once.
    if (!Object().IsActive() || isGrowing) return Object().SetActive(false);
    animator->Play("CustomizeButtonPopOut");
    deactivation = StartRoutine(Deactivate());
}

Routine CustomizeCategoryButton::Deactivate() {
    constexpr float popOut = 0.5f;
    // The pause leaves the pop-out time to be seen. If ShowButton stops the routine meanwhile, the
    // object is not switched off.
    co_await Seconds(popOut);
    Object().SetActive(false);
}

void CustomizeCategoryButton::OnClick() {
    auto home = HomeServices::Current().screen;
    if (isLocked)
        OpenLockedSlotPopup();
    else if (controller->mode && !(home && home->Pager().ScrollActive()))
        controller->mode->OpenOptionDrawer(CustomizationCategory, "");
}

// The kitchen stays where it is behind the popup.
void CustomizeCategoryButton::OpenLockedSlotPopup() const {
    auto popup = LoadScreen<CustomizationLockedCategoryPopup>(CustomizationLockedCategoryPopup::PopupPath);
    if (auto& mode = controller->mode) {
        mode->LockScrolling(true);
        // The callback belongs to the controller and captures the mode instead of this button, so
        // the scroll lock can be lifted without the button. The mode is tested again because it
        // may have gone while the popup was open.
        popup->OnPopupClosed.Add(controller.Get(), [mode] {
            if (mode) mode->LockScrolling(false);
        });
    }
    CurrentScene().PopupManager->Open(popup);
}

void CustomizeCategoryButton::Describe(Fields& fields) {
    fields("CustomizationCategory", CustomizationCategory);
    fields("NavigationIndex", navigationIndex);
    fields("lockedView", lockedView).Required();
    fields("unlockedView", unlockedView).Required();
    fields("newOptionDot", newOptionDot).Required();
    fields("animator", animator).Required();
    fields.Operation("OnClick", &CustomizeCategoryButton::OnClick);
}
