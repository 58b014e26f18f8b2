#pragma once
#include "GameIapService.h"
#include "IPurchaseGranter.h"
#include "IapRedeemerManager.h"
#include "ShopPurchaseInfoPopup.h"

class Player;
class PopupManager;
class PurchaseHistoryTracker;
class Shop;

// Sells for money.  Paid means granted, once: a purchase is paid out under the receipt "purchase:<transaction id>",
// then recorded and saved, and only when that save is on the disk does the store forget it.  A game that is killed
// anywhere between gets it again at its next start.
class IAPManager : public Tracked {
public:
    IAPManager(GameIapService& store, Shop& shop, Player& player, PurchaseHistoryTracker& history,
               RewardPayoutCollectionHelper& payouts);

    // Each attempt ends with exactly one of these, which name the store's id of the product.  Completed means that the
    // goods begin to be shown; purchases that came by themselves complete, too.
    Event<std::string> OnPurchaseCompleteCallback, OnPurchaseDeferredCallback;
    Event<std::string, PurchaseFailureReason> OnPurchaseFailureCallback;
    void PurchaseItem(const ShopItem& item, const std::string& context);
    Event<std::string, std::string> OnTryingPurchaseCallback;  // with the context

    // Once for each purchase, when it is paid out and not yet saved: the moment to set marks in the player's models.
    Event<const ShopItem&> OnItemRedeemed;
    Event<> OnPurchaseRecorded;  // right after that, when the player counts as one who has bought something
    Event<>& PurchasePresentationComplete() { return presentations.PurchasePresentationComplete; }
    std::vector<Ref<IPurchaseGranter>> granters;
    bool EnableDoublePurchase = false;  // for testers: each purchase is granted and recorded twice

    bool IsReady() const { return store.IsReady(); }
    bool IsBusy() const { return store.IsPurchaseOrRestoreInProgress(); }
    void RestorePurchases();
    void EnableRegularPurchasingFlow();  // the start-up is over: pays what has arrived meanwhile

    GameIapService& GetGameIapService() const { return store; }
    PurchaseHistoryTracker& History() const { return history; }
    IapRedeemerManager& Presentations() { return presentations; }

private:
    void OnPurchaseComplete(const IapService::Completed& completed);
    void Redeem(const IapService::Completed& completed);
    void OnPurchaseFailure(std::string purchaseId, PurchaseFailureReason reason);
    void OnPurchaseDeferred(std::string purchaseId);
    void EndWith(const std::string& purchaseId, PurchaseFailureReason reason, PurchaseState state);

    std::optional<GrantedPurchase> RedeemProduct(const IapService::Completed& completed);
    std::optional<GrantedPurchase> RedeemItem(const IapPurchase& purchase, const ShopItem& item);
    void Record(const IapPurchase& purchase, const ShopItem& item);
    void UpdatePlayerBehaviour();
    void ConfirmOnceSaved(const IapPurchase& purchase);
    void ReportRevenue(const IapService::Completed& completed, const ShopItem& item,
                       const std::map<std::string, int>& bonusItems) const;

    Task<> ShowLoadingUI();
    void OpenLoadingPopup(PopupManager& popups);
    void CloseLoadingUI();

    GameIapService& store;
    Shop& shop;
    Player& player;
    PurchaseHistoryTracker& history;
    RewardPayoutCollectionHelper& payouts;
    IapRedeemerManager presentations;
    Ref<ShopLoadingPopup> loadingPopup;
    bool showsPurchases = false;  // not those of the start-up, nor restored ones
};
