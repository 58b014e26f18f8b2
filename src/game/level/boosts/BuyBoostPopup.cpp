/*
 * Shows one boost offer and carries the outcome back to whoever opened it. The popup takes no
 * coins itself: PurchaseButtonClicked raises PurchasePressed, and the listener answers with
 * OnBought or TryGoToShop. A purchase made in the shop comes back through OnShopItemPurchased.
 * Both ways to success raise OnAutoSelectBoostAction before the popup goes. Setup has to run
 * before a press, since the stored offer is what gets raised.
 */
#include "BuyBoostPopup.h"

#include "engine/Widgets.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/level/LevelServices.h"

void BuyBoostPopup::Setup(BoostOffer newOffer) {
    offer = std::move(newOffer);
    // From here on only the member is read, as newOffer has been moved from.
    boostImage->picture = offer.picture;
    titleText->text = offer.title;
    descriptionText->text = offer.description;
    // Three boosts read as x and the localised 3; a single one gets no label.
    purchaseQuantityText->text = offer.quantity < 2 ? "" : "x" + LocalisationUtils::GetLocalisedDouble(offer.quantity);
    purchaseCostText->LocaliseWithKey(purchaseCostLocKey, {LocalisationUtils::GetLocalisedDouble(offer.cost)});
}

void BuyBoostPopup::OnAwake() {
    coinBalance.OnPressed.Add(this, &BuyBoostPopup::TryGoToShop);
    coinBalance.ShowIn(*this);
}

void BuyBoostPopup::PurchaseButtonClicked() {
    // A press during closing could otherwise buy the same offer again.
    if (!IsClosing()) PurchasePressed.Raise(offer);
}

void BuyBoostPopup::OnBought() {
    OnAutoSelectBoostAction.Raise();
    manager->BlockUntilPause();
    Close(false);
}

void BuyBoostPopup::TryGoToShop() {
    Ref<IShop> shop = MenuServices::Current().shop;
    if (IsClosing() || !shop) return;
    // Going to the shop twice from one popup must not leave two subscriptions.
    shop->OnItemPurchased.Remove(this, &BuyBoostPopup::OnShopItemPurchased);
    shop->OnItemPurchased.Add(this, &BuyBoostPopup::OnShopItemPurchased);
    shop->OpenWithContext("buy_boosts_out_of_coins", "Boosts");
}

// A bundle may hold the very boost: then this popup, which waits below the shop, has nothing left to offer.
void BuyBoostPopup::OnShopItemPurchased() {
    // The event does not say what was bought, so the inventory is asked.
    if (MenuServices::Current().inventory->GetQuantity(offer.item) < 1) return;
    OnAutoSelectBoostAction.Raise();
    manager->RemoveFromQueue(this, true);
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
    fields("purchaseCostLocKey", purchaseCostLocKey);
    fields("boostImage", boostImage).Required();
    coinBalance.Describe(fields);
    fields.Operation("PurchaseButtonClicked", &BuyBoostPopup::PurchaseButtonClicked).Required();
    fields.Operation("CloseButtonClicked", &BuyBoostPopup::CloseButtonClicked).Required();
}
