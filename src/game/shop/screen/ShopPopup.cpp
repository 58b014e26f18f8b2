/*
 * Opens the shop as a popup over the current scene and closes it again after a purchase. The
 * opener begins a shop visit and the close handler ends it with the opening context and whether
 * something was bought, so both ways out, the button and a purchase, go through that handler.
 */
#include "ShopPopup.h"

#include "ShopVisit.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/shop/catalogue/Shop.h"

void ShopOpener::OpenWithContext(const std::string& openingContext, const std::string& contextPrefix) {
    Ref<PopupManager> manager = CurrentScene().PopupManager;
    // Does nothing if the shop is already in front, so a second tap begins no second visit.
    if (!manager || manager->CurrentPopup().As<ShopPopup>()) return;
    const LevelServices& level = LevelServices::Current();
    // Within a level its file name follows the prefix; elsewhere the prefix stands alone.
    ShopVisit::Begin(contextPrefix + (level.matchGame.MatchGameSceneController ? level.levels.LevelFileName() : ""));
    manager->OpenAbove<ShopPopup>(openingContext);
}

void ShopPopup::Show() {
    AbstractPopupController::Show();
    // Show may run again for the same popup; a second listener would handle each purchase twice.
    if (!std::exchange(hasBeenShown, true)) shopView->OnItemPurchased.Add(this, &ShopPopup::OnItemPurchased);
    shopView->SetFocus(true);
}

void ShopPopup::InitWithSpoofData() {
    samples.emplace().FillEmptySlots(*LevelServices::Current().metaGame->TryGetFeature<Shop>());
    shopView->SetFocus(true);  // the list may have been made without them
}

void ShopPopup::TryDismiss() {
    if (!shopView->InputLocked()) OnCloseButtonPressed();
}

// By then it lies below the box with the goods.
void ShopPopup::OnItemPurchased() {
    purchaseMade = true;
    // A listener may destroy this popup, so the reference is tested before it is used again.
    Ref<ShopPopup> self = this;
    if (Ref<IShop> shop = MenuServices::Current().shop) shop->OnItemPurchased.RaiseGuarded("a listener to the shop");
    if (self) OnCloseButtonPressed();
}

void ShopPopup::OnCloseButtonPressed() {
    // Keeps a second call from ending the visit twice.
    if (IsClosing()) return;
    shopView->SetFocus(false);
    ShopVisit::End(OpeningContext, purchaseMade);
    // A popup that is not in front is taken out of the queue instead of being closed in the usual
    // way.
    if (manager && manager->CurrentPopup() != this) return manager->RemoveFromQueue(this, /*invokeCallbacks=*/true);
    AbstractPopupController::OnCloseButtonPressed();
}

void ShopPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("shopView", shopView).Required();
    fields.Operation("TryDismiss", &ShopPopup::TryDismiss).Required();
}
