/*
 * Fills the popups that promise the first purchase bonus and hand it over. Setup must come before
 * use: it stores the controller, from which the name, pictures and time left are taken. The
 * promise closes itself when the time runs out and reports on closing how it went. The handover
 * popup just records whether its button was pressed, for the controller to read afterwards.
 */
#include "FirstPurchaseBonusPopups.h"

#include "FirstTimePurchaseController.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/MenuServices.h"

void FirstPurchaseBonusPopup::Setup(FirstTimePurchaseController& bonus) {
    controller = &bonus;
    // An empty name leaves the label with the text it already has.
    if (std::string name = bonus.ItemName(); !name.empty()) itemName->text = name;
    IFirstPurchaseBonus::ShowPicture(assetImage, bonus.Config().offerAvatarImage);
    IFirstPurchaseBonus::ShowPicture(backgroundImage, bonus.Config().popupImage);
}

void FirstPurchaseBonusPopup::InitWithSpoofData() {
    Setup(*LevelServices::Current().metaGame->TryGetFeature<FirstTimePurchaseController>());
}

void FirstPurchaseBonusPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("itemName", itemName).Required();
    fields("assetImage", assetImage).Required();
    // Not required, unlike the other two, so a prefab may do without it.
    fields("backgroundImage", backgroundImage);
}

// ---- The promise ----

void FirstPurchaseBonusStartPopup::Setup(FirstTimePurchaseController& bonus, std::string newContext) {
    // Stores the controller that Update and ReportShown read.
    FirstPurchaseBonusPopup::Setup(bonus);
    context = std::move(newContext);
    bonus.ShowTimeLeft(*timer, *timerText);
    // Tied to the closing and not to the buttons, so the report is sent whichever way the popup
    // goes.
    OnPopupClosed.Add(this, &FirstPurchaseBonusStartPopup::ReportShown);
}

void FirstPurchaseBonusStartPopup::InitWithSpoofData() {
    Setup(*LevelServices::Current().metaGame->TryGetFeature<FirstTimePurchaseController>(), "DEBUG");
}

void FirstPurchaseBonusStartPopup::Update(float seconds) {
    timeTaken += seconds;
    // An offer without a time limit counts as 1 second left and so never closes the popup. The
    // popup must be at rest and not yet closing, so that running out neither cuts into an
    // animation nor closes it twice.
    if (controller && IsAtRest() && !IsClosing() && controller->SecondsLeft().value_or(1) < 1) OnCloseButtonPressed();
}

void FirstPurchaseBonusStartPopup::OnShopButtonPressed() {
    // A second press while the popup closes would otherwise open the shop again.
    if (IsClosing()) return;
    // Must be set before the popup closes, because ReportShown reads it then.
    shopButtonPressed = true;
    Close(true);
    MenuServices::Current().OpenShop("FirstPurchaseBonusStartPopup", "HomeScreen");
}

void FirstPurchaseBonusStartPopup::ReportShown() {
    Fire(PurchaseBonusPopupShownSignal{.Context = context,
                                       .Outcome = shopButtonPressed ? "Shop button pressed" : "Closed",
                                       .OfferItems = {{controller->ItemId(), 1}},
                                       .OfferTime = controller->SecondsLeft().value_or(0),
                                       .TimeTaken = int(timeTaken)});
}

void FirstPurchaseBonusStartPopup::Describe(Fields& fields) {
    FirstPurchaseBonusPopup::Describe(fields);
    fields("timer", timer).Required();
    fields("timerText", timerText).Required();
    fields.Operation("OnShopButtonPressed", &FirstPurchaseBonusStartPopup::OnShopButtonPressed).Required();
}

// ---- Handing it over ----

void FirstPurchaseBonusPurchasedPopup::OnLetsGoPressed() {
    // Set before closing, since FirstTimePurchaseController::OnPopupClosed reads it to decide
    // whether to go to the kitchen.
    letsGoButtonPressed = true;
    Close(false);
}

void FirstPurchaseBonusPurchasedPopup::Describe(Fields& fields) {
    FirstPurchaseBonusPopup::Describe(fields);
    fields.Operation("OnLetsGoPressed", &FirstPurchaseBonusPurchasedPopup::OnLetsGoPressed).Required();
}
