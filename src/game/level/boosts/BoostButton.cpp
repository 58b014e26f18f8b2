/*
 * Draws the shared state of a boost card and runs its purchase popup. Derived classes set the
 * state and pass in the quantity; SetVisualState turns them into visible panels, with CanBeUsed
 * deciding between counter and offer. OfferMore ties the popup to BuyBoosts: a paid offer goes to
 * OnBought, a refused one to TryGoToShop.
 */
#include "BoostButton.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

void BoostButton::ShowQuantity(int held) {
    quantity = held;
    quantityText->text = std::to_string(quantity);
    SetVisualState();
}

void BoostButton::SetVisualState() {
    using enum ButtonState;
    unlockedPanel->SetActive(state != Locked);
    lockedPanel->SetActive(state == Locked);
    selectedTick->SetActive(state == Selected);
    // Only Normal shows the counter or the offer, and never both; the infinite states show
    // neither.
    counterBadge->SetActive(state == Normal && CanBeUsed());
    addMorePanel->SetActive(state == Normal && !CanBeUsed());
    card->picture = state == Selected || state == InfiniteSelected ? "card-on" : "card";
}

void BoostButton::AnimateSelection(bool isSelected) {
    // An opposite trigger still waiting could otherwise play after this one when the card is
    // toggled quickly.
    ResetTrigger(isSelected ? "Deselected" : "Selected");
    TriggerAnimation(isSelected ? "Selected" : "Deselected");
}

Ref<BuyBoostPopup> BoostButton::OfferMore(int amount, int cost, const std::string& title,
                                          const std::string& description) {
    // Stays set until OnPopupClosed, so repeated presses do not stack popups; InGameBoostButton
    // also reads it to tell a purchase from other gains.
    if (std::exchange(hasOpenedBuyPopup, true)) return nullptr;
    auto popup = LoadScreen<BuyBoostPopup>(BuyBoostPopup::PopupPath);
    popup->Setup({currencyID, boostImage->picture, amount, cost, title, description});
    popup->PurchasePressed.Add(this, [popup](const BoostOffer& offer) {
        if (BuyBoosts(offer))
            popup->OnBought();
        else
            popup->TryGoToShop();
    });
    popup->OnPopupClosed.Add(this, &BoostButton::OnPurchasePopupClosed);
    CurrentScene().PopupManager->OpenAbove(popup);
    return popup;
}

void BoostButton::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("currencyID", currencyID).Required();
    fields("unlockedPanel", unlockedPanel).Required();
    fields("lockedPanel", lockedPanel).Required();
    fields("counterBadge", counterBadge).Required();
    fields("addMorePanel", addMorePanel).Required();
    fields("selectedTick", selectedTick).Required();
    fields("quantityText", quantityText).Required();
    fields("boostImage", boostImage).Required();
    fields("card", card).Required();
    fields("unlockLevelText", unlockLevelText).Required();
    fields("audioEventSelected", audioEventSelected);
    fields("audioEventDeselected", audioEventDeselected);
    fields("audioEventLocked", audioEventLocked);
}
