#pragma once
#include "FirstPurchaseShopBannerView.h"
#include "ShopItemView.h"

class IAPManager;

// The list of what is for sale.  It follows sales and the piggy bank, but not while a purchase is under way.
class ShopView : public Component {
public:
    Event<> OnItemPurchased;  // its goods have been shown

    void SetFocus(bool isFocused);
    void SetCurated(bool isCurated);  // a few chosen items, or all
    bool InputLocked() const { return inputLocked; }
    void RefreshValues();  // the player has seen what is new
    void HardCleanup();    // the list is made anew, with a few chosen items, once it has the focus

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    Routine ShowOnceReady();  // asks the store again until it knows its products
    bool IsStoreReady() const;
    void TryReconnectToGM();
    void RefreshShop();
    void DropItems();
    Ref<ShopItemView> ViewOf(const ShopItem& item);
    void RefreshBanner();
    void ShowMoreOffers() { SetCurated(false); }

    void MakePurchase(const ShopItem& item);
    void OnPurchaseComplete();
    void OnPurchaseEnded();
    void OnPresentationComplete();
    void OnOffersChanged();

    void PlaySparkleLoop(bool isPlaying);

    Ref<SceneObject> shopItemRoot, shopActiveView, shopInactiveView, shopOpening, moreOffersButton;
    Ref<Label> shopInactiveViewText;
    Ref<FirstPurchaseShopBannerView> banner;
    std::string audioEventNameSparkleLoop;
    Ref<Shop> shop;
    Ref<IAPManager> purchases;
    std::vector<Ref<ShopItemView>> items;
    bool curated = true, inputLocked = false, isFocused = false, isPurchasing = false;
    bool hasDeferredChange = false, isPlayingSparkleLoop = false;
};
