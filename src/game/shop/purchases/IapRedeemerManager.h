#pragma once
#include "game/records/Reward.h"
#include "game/records/ShopItem.h"

class AbstractPopupController;
class RewardPayoutCollectionHelper;

// A purchase that is granted, and still to be shown.
struct GrantedPurchase {
    std::string purchaseId;  // the store's
    ShopItem item;           // what was redeemed: by now the shop may not list it any more
    Reward heldBack;         // owned, but not in the counters before it lands
    std::function<Ref<AbstractPopupController>()> createPopup = nullptr;  // in place of the usual one; may give none
};

// Shows granted purchases, one after another: thanks, and then the box with the goods.  An entry ends once: when its
// popup begins to close or is gone, or at once where there is none.
class IapRedeemerManager : public Tracked {
public:
    explicit IapRedeemerManager(RewardPayoutCollectionHelper& payouts) : payouts(payouts) {}

    void QueueProduct(GrantedPurchase purchase);
    bool IsPresenting() const { return !productQueue.empty(); }
    Event<std::string> PresentationBegins;  // the store's id
    Event<> PurchasePresentationComplete;

    // It takes what is held back, and flies it.
    std::function<Ref<AbstractPopupController>(const GrantedPurchase& purchase)> createPayoutPopup;

private:
    Task<> PresentAll();
    Ref<AbstractPopupController> Present(const GrantedPurchase& purchase);

    RewardPayoutCollectionHelper& payouts;
    std::deque<GrantedPurchase> productQueue;
};
