/*
 * Sells one offer for coins. Setup has to come first, as it stores the offer that a press on the
 * button then charges, hands over and reports.
 */
#include "BuyBoostPopup.h"

#include "LevelServices.h"
#include "engine/Widgets.h"
#include "game/framework/LocalisationUtils.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"

void BuyBoostPopup::Setup(Offer newOffer) {
    offer = std::move(newOffer);
    boostImage->picture = offer.picture;
    titleText->text = offer.title;
    descriptionText->text = offer.description;
    // A single item shows no number; from two on it stands after an "x".
    purchaseQuantityText->text = offer.quantity < 2 ? "" : "x" + LocalisationUtils::GetLocalisedDouble(offer.quantity);
    purchaseCostText->text = LocalisationUtils::GetLocalisedDouble(offer.cost);
}

void BuyBoostPopup::PurchaseButtonClicked() {
    // A press during the closing motion would charge a second time.
    if (IsClosing()) return;
    LevelServices& services = Services();
    // Too few coins lead to the shop, with the offer kept for another try.
    if (!services.inventory->TryTake("Coin", offer.cost)) {
        services.OpenShop("buy_boosts_out_of_coins", "");
        return;
    }
    // BoostButton selects a boost whose count grows while this popup exists, so the items are
    // added before it closes.
    services.inventory->Add(offer.item, offer.quantity);
    Fire(CurrencySpentSignal{offer.cost, "BuyBoostPopup", offer.item, offer.quantity, services.levels.LevelIndex()});
    OnCloseButtonPressed();
}

void BuyBoostPopup::InitWithSpoofData() {
    Setup({"InGameBoostDamageCell", "hammer", 3, 900, "Heading[Boost_Hammer]", "Info[Boost_Hammer_Buy]"});
}

void BuyBoostPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("titleText", titleText).Required();
    fields("descriptionText", descriptionText).Required();
    fields("purchaseQuantityText", purchaseQuantityText).Required();
    fields("purchaseCostText", purchaseCostText).Required();
    fields("boostImage", boostImage).Required();
    fields.Operation("PurchaseButtonClicked", &BuyBoostPopup::PurchaseButtonClicked);
}
