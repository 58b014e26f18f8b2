#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/topmenu/PopupCoinBalance.h"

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
    void OnAwake() override;
    void Show() override;
    void PurchaseButtonClicked();
    void CloseButtonClicked() { OnCloseButtonPressed(); }
    void TryGoToShop();

    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnShopItemPurchased();

    Ref<Label> titleText, descriptionText, purchaseQuantityText, purchaseCostText;
    std::string purchaseCostLocKey;
    Ref<Image> boostImage;
    PopupCoinBalance coinBalance;

    Offer offer;
};
