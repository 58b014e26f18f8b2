/*
 * Presents granted purchases from a queue, whose front entry stays in place until its popup
 * closes. A purchase that arrives meanwhile therefore joins the queue instead of starting a second
 * presentation beside the first.
 */
#include "IapRedeemerManager.h"

#include "ShopPurchaseInfoPopup.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

static Task<> UntilItCloses(Ref<AbstractPopupController> popup) {
    while (popup && !popup->IsClosing()) co_await NextFrame();
}

void IapRedeemerManager::QueueProduct(GrantedPurchase purchase) {
    productQueue.push_back(std::move(purchase));
    // A size of 1 means that the queue was empty and nobody is working through it.
    if (productQueue.size() == 1) (void)PresentAll();
}

// Purchases that overlap share the thanks.  The box opens while those close, so that what lies below never shows.
Task<> IapRedeemerManager::PresentAll() {
    co_await UntilItCloses(ShopPurchaseInfoPopup::Open(PurchaseState::Success));
    while (!productQueue.empty()) {
        PresentationBegins.RaiseGuarded("a listener to purchases", productQueue.front().purchaseId);
        // The entry is passed by reference, which holds while others are added at the back of the
        // deque.
        co_await UntilItCloses(Present(productQueue.front()));
        productQueue.pop_front();
        PurchasePresentationComplete.RaiseGuarded("a listener to purchases");
    }
}

Ref<AbstractPopupController> IapRedeemerManager::Present(const GrantedPurchase& purchase) {
    Ref<AbstractPopupController> popup;
    Ref<PopupManager> manager = CurrentScene().PopupManager;
    if (manager)
        Guard("the popup of a purchase",
              [&] { popup = purchase.createPopup ? purchase.createPopup() : createPayoutPopup(purchase); });
    // Either the popup lands the goods or they are released here; otherwise they would stay held
    // back.
    if (popup)
        manager->OpenInPlaceOfCurrent(popup);
    else
        payouts.ReleasePayouts(purchase.heldBack.items);
    return popup;
}
