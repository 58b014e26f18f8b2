#pragma once
#include "ShopView.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/menu/IShop.h"
#include "game/shop/catalogue/ShopSamples.h"

// The shop, above whatever is showing.  It closes when something was bought.
class ShopPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ShopPopup";
    void Setup(std::string openingContext) { OpeningContext = std::move(openingContext); }

    bool RequiresOverlay() const override { return false; }  // it covers the screen
    void Show() override;
    void OnCloseButtonPressed() override;
    void InitWithSpoofData() override;  // with a sample of all that is only there for a time
    void Describe(Fields& fields) override;

private:
    void TryDismiss();
    void OnItemPurchased();
    Ref<ShopView> shopView;
    std::string OpeningContext;
    std::optional<ShopSamples> samples;
    bool hasBeenShown = false, purchaseMade = false;
};

// Opens it from counters and popups.
class ShopOpener : public IShop {
public:
    void OpenWithContext(const std::string& openingContext, const std::string& contextPrefix) override;
};
