#pragma once
#include "BoostShop.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

class Image;
class Label;

// More of a boost for coins, or the way to the shop for those who have too few.
class BuyBoostPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BuyBoostPopup";
    Event<const BoostOffer&> PurchasePressed;  // answered by OnBought, or by TryGoToShop
    Event<> OnAutoSelectBoostAction;           // the player has it now

    void Setup(BoostOffer offer);
    void OnBought();
    void OnAwake() override;
    void CloseButtonClicked() { OnCloseButtonPressed(); }
    void TryGoToShop();

    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void PurchaseButtonClicked();
    void OnShopItemPurchased();

    Ref<Label> titleText, descriptionText, purchaseQuantityText, purchaseCostText;
    std::string purchaseCostLocKey;
    Ref<Image> boostImage;
    PopupCoinBalance coinBalance;

    BoostOffer offer;
};
