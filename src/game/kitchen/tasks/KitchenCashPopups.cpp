/*
 * Gives the popups around kitchen cash their ways out. Both cash popups hang the next step on
 * OnPopupClosed and then close through the base class: PressedPlay leads to the next level, while
 * OnCloseButtonPressed leads back towards the task list. The seasonal popup only records the
 * player's answer for whoever opened it.
 */
#include "KitchenCashPopups.h"

#include "CustomizationTasksPopup.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

static void PlayNextLevel() {
    if (auto kitchen = KitchenCustomizationController::Find(); kitchen && kitchen->mode)
        kitchen->mode->TryCloseKitchenSetsHubPopup();
    HomeServices::PlayOnceReady();
}

void CustomizationEarnCurrencyPopup::PressedPlay() {
    // A second press during closing would add a second listener and start the level twice.
    if (IsClosing()) return;
    OnPopupClosed.Add(this, [] { PlayNextLevel(); });
    // Calls the base version, because the override would also raise OnCurrencyPopupDismissed,
    // which the task list uses to open itself again.
    AbstractPopupController::OnCloseButtonPressed();
}

void CustomizationEarnCurrencyPopup::OnCloseButtonPressed() {
    if (IsClosing()) return;
    OnPopupClosed.Add(this, [this] { OnCurrencyPopupDismissed.Raise(); });
    AbstractPopupController::OnCloseButtonPressed();
}

void CustomizationEarnCurrencyPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("PressedPlay", &CustomizationEarnCurrencyPopup::PressedPlay).Required();
}

void CustomizationNotEnoughCurrencyPopup::OnAwake() {
    auto events = LevelServices::Current().events;
    footerText->SetActive(events && events->EndOfContentEvent());
}

void CustomizationNotEnoughCurrencyPopup::PressedPlay() {
    if (IsClosing()) return;
    OnPopupClosed.Add(this, [] { PlayNextLevel(); });
    AbstractPopupController::OnCloseButtonPressed();
}

void CustomizationNotEnoughCurrencyPopup::OnCloseButtonPressed() {
    if (IsClosing()) return;
    // Added by this override alone, so PressedPlay does not bring the list back.
    OnPopupClosed.Add(this, [] { CustomizationTasksPopup::Open("Not Enough Currency Popup Closed"); });
    AbstractPopupController::OnCloseButtonPressed();
}

void CustomizationNotEnoughCurrencyPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("footerText", footerText).Required();
    fields.Operation("PressedPlay", &CustomizationNotEnoughCurrencyPopup::PressedPlay).Required();
}

void CustomizationNewSeasonalOptionsPopup::OnPressedLetsGo() {
    // Set before closing, because GiveSeasonalOptions reads it when closing begins.
    hasPressedLetsGo = true;
    OnCloseButtonPressed();
}

void CustomizationNewSeasonalOptionsPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnPressedLetsGo", &CustomizationNewSeasonalOptionsPopup::OnPressedLetsGo).Required();
}
