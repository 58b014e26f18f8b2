#pragma once
#include "game/framework/popups/AbstractPopupController.h"

class CurrencyView;
class Image;
class Label;

// More of a boost for coins, or the way to the shop for those who have too few.
class BuyBoostPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BuyBoostPopup";
    Event<> OnAutoSelectBoostAction;  // the player has it now

    struct Offer {
        std::string item, picture;
        int quantity = 0, cost = 0;
        std::string title, description;  // keys
    };
    void Setup(Offer offer);
    void Show() override;
    void PurchaseButtonClicked();
    void CloseButtonClicked() { OnCloseButtonPressed(); }
    void TryGoToShop();

    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnShopItemPurchased();
    void ReleaseCoinsOfTopMenu();

    Ref<Label> titleText, descriptionText, purchaseQuantityText, purchaseCostText;
    std::string purchaseCostLocKey;
    Ref<Image> boostImage;
    Ref<CurrencyView> coinBalance;

    Offer offer;
    Ref<CurrencyView> shownCoins;  // its own counter, that of the home screen, or none
};
