/*
 * Keeps a boost's card in step with the inventory. ListenToInventory subscribes and reads the
 * first count; after that OnItemChanged updates the number, and SetVisualState works out panels,
 * tick and picture from state and quantity. A derived class that changes state has to call
 * SetVisualState itself.
 */
#include "BoostButton.h"

#include "LevelServices.h"
#include "engine/Screen.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"

void BoostButton::ListenToInventory() {
    auto& changed = Services().inventory->OnItemChanged;
    // Removing first leaves a single subscription when this runs again for another level.
    changed.Remove(this, &BoostButton::OnItemChanged);
    changed.Add(this, &BoostButton::OnItemChanged);
    OnItemChanged(currencyID);
}

void BoostButton::OnItemChanged(const std::string& item) {
    if (item != currencyID) return;
    int before = std::exchange(quantity, Services().inventory->GetQuantity(item));
    quantityText->text = std::to_string(quantity);
    // A count that grows while the popup is open is taken for a purchase, so going from 0 to 3
    // selects the boost. The new quantity is stored before this, as Select may redraw the card
    // from it.
    if (buyPopup && quantity > before && state == ButtonState::Normal) Select();
    SetVisualState();
}

void BoostButton::SetVisualState() {
    bool isNormal = state == ButtonState::Normal, isThere = quantity > 0 || IsUnlimited();
    unlockedPanel->SetActive(state != ButtonState::Locked);
    lockedPanel->SetActive(state == ButtonState::Locked);
    selectedTick->SetActive(state == ButtonState::Selected);
    counterBadge->SetActive(isNormal && isThere);
    addMorePanel->SetActive(isNormal && !isThere);
    card->picture = state == ButtonState::Selected ? "card-on" : "card";
}

void BoostButton::BuyMore(int amount, int cost, const std::string& title, const std::string& description) {
    if (buyPopup) return;
    buyPopup = LoadScreen<BuyBoostPopup>(BuyBoostPopup::PopupPath);
    buyPopup->Setup({currencyID, boostImage->picture, amount, cost, title, description});
    CurrentScene().PopupManager->LaunchPopup(buyPopup, true);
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
}
