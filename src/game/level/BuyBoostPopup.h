/*
 * Pairs a plain offer with the popup that sells it: a caller loads PopupPath, passes the offer to
 * Setup and then launches the popup.
 */
#pragma once
#include "game/framework/AbstractPopupController.h"

// The Ref members need no more than these names here.
class Image;
class Label;

// More of a boost for coins.
class BuyBoostPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BuyBoostPopup";

    struct Offer {
        std::string item, picture;
        int quantity = 0, cost = 0;
        std::string title, description;  // keys
    };
    void Setup(Offer offer);
    void PurchaseButtonClicked();

    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Offer offer;
    Ref<Label> titleText, descriptionText, purchaseQuantityText, purchaseCostText;
    Ref<Image> boostImage;
};
