/*
 * Ties the shop's list to the focus of a menu page. Gaining focus begins a shop visit and starts
 * listening for purchases; losing it ends the visit and reports whether one was made.
 */
#include "ShopTab.h"

#include "ShopVisit.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/quality/CachedAssetCleanupController.h"
#include "game/shop/purchases/IAPManager.h"

void ShopTab::Created() {
    Project().CachedAssetCleanupController->OnCacheCleanupRequested.Add(this, [this](bool isForSceneTransition) {
        // The views are dropped only while the player is elsewhere, and not when the scene is
        // about to change.
        if (!isForSceneTransition && !IsFocused()) shopView->HardCleanup();
    });
}

void ShopTab::Disable() {
    if (std::exchange(hasBeenDisabled, true)) shopView->RefreshValues();  // the first time is before any visit
}

void ShopTab::Focused(FocusState state) {
    const bool wasFocused = IsFocused();
    Tab::Focused(state);
    // A change of state that leaves the focus as it was must not begin or end a visit.
    if (IsFocused() == wasFocused) return;
    shopView->SetFocus(IsFocused());
    shopView->OnItemPurchased.Remove(this, &ShopTab::OnItemPurchased);
    if (!IsFocused()) return ShopVisit::End("manual", purchaseMade);
    shopView->OnItemPurchased.Add(this, &ShopTab::OnItemPurchased);
    // Cleared at the start of a visit, since the end of the last one still had to read it.
    purchaseMade = false;
    ShopVisit::Begin("Manual");
}

// Until the goods of a purchase have been shown.
bool ShopTab::LockTabMenuScrolling() const {
    return shopView->InputLocked() || Project().IAPManager->IsBusy() || CurrentScene().PopupManager->CurrentPopup();
}

void ShopTab::Describe(Fields& fields) {
    Tab::Describe(fields);
    fields("shopView", shopView).Required();
}
