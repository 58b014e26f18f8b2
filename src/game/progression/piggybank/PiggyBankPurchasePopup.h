/*
 * Declares a popup that knows the bank only as an IPiggyBank, so samples can take the place of the
 * running one. Create is the way in, as Setup is private and the popup has neither bank nor item
 * before it.
 */
#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/shop/catalogue/ShopSamples.h"
#include "game/shop/screen/PiggyBankFill.h"

// Sells the piggy bank.  It closes when that is bought, and the popup in which the bank is smashed follows.
class PiggyBankPurchasePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PiggyBankPurchasePopup";
    static Ref<PiggyBankPurchasePopup> Create(IPiggyBank& bank, PiggyBankPopupMode mode, std::string analyticContext);

    void OnAwake() override;
    void OnCloseButtonPressed() override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void Setup(IPiggyBank& piggyBank, PiggyBankPopupMode newMode, std::string context);
    void OnPurchasePressed();
    void OnViewButtonPressed();
    void OnPurchaseComplete(const std::string& purchaseId);

    Ref<IPiggyBank> bank;
    // Filled by InitWithSpoofData and held here, since the bank then refers to a sample.
    std::optional<ShopSamples> samples;
    // Empty if the bank offers nothing to buy; presses on the purchase button then do nothing.
    std::optional<ShopItem> item;
    PiggyBankPopupMode mode = PiggyBankPopupMode::eRegular;
    std::string analyticContext;

    PiggyBankFill fill;
    Ref<Label> title, message, price;
    Ref<Image> pig, herald;
    Ref<SceneObject> toShop;
};
