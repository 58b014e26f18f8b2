#include "PreGameBoostButton.h"

#include "BuyBoostPopup.h"
#include "LevelContent.h"
#include "LevelServices.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"

void PreGameBoostButton::Started() {
    LevelServices& services = Services();
    auto& boosts = services.Content().match->preGameBoosts;
    auto found = std::ranges::find(boosts, currencyID, &PreGameBoostEntityData::preGameBoostID);
    boost = found == boosts.end() ? nullptr : &*found;
    LevelConfigurationDataProvider& levels = services.levels;
    bool isLocked = !boost || (levels.LevelIndex() < boost->unlockLevel && !levels.IsDebugLevel());
    state = levels.SelectedPreGameBoosts.contains(currencyID) ? ButtonState::Selected
            : isLocked                                        ? ButtonState::Locked
                                                              : ButtonState::Normal;
    services.inventory->OnItemChanged.Add(this, &PreGameBoostButton::OnItemChanged);
    OnItemChanged(currencyID);
}

void PreGameBoostButton::OnItemChanged(const std::string& item) {
    if (item != currencyID) return;
    int before = std::exchange(quantity, Services().inventory->GetQuantity(item));
    quantityText->text = std::to_string(quantity);
    if (hasOpenedBuyPopup && quantity > before && state == ButtonState::Normal) SetSelected(true);
    SetVisualState();
}

void PreGameBoostButton::SetVisualState() {
    bool isNormal = state == ButtonState::Normal;
    unlockedPanel->SetActive(state != ButtonState::Locked);
    lockedPanel->SetActive(state == ButtonState::Locked);
    selectedTick->SetActive(state == ButtonState::Selected);
    counterBadge->SetActive(isNormal && quantity > 0);
    addMorePanel->SetActive(isNormal && quantity < 1);
    card->picture = state == ButtonState::Selected ? "card-on" : "card";
}

void PreGameBoostButton::OnPressed() {
    if (state == ButtonState::Selected)
        SetSelected(false);
    else if (state == ButtonState::Normal && quantity > 0)
        SetSelected(true);
    else if (state == ButtonState::Normal)
        BuyMore();
}

void PreGameBoostButton::SetSelected(bool isSelected) {
    auto& selected = Services().levels.SelectedPreGameBoosts;
    if (isSelected)
        selected.insert(currencyID);
    else
        selected.erase(currencyID);
    state = isSelected ? ButtonState::Selected : ButtonState::Normal;
    TriggerAnimation(isSelected ? "Selected" : "Deselected");
    Engine::Current().sounds.Play(isSelected ? "gameplay/boost_boostButton_select"
                                             : "gameplay/boost_boostButton_deselect");
    SetVisualState();
}

void PreGameBoostButton::BuyMore() {
    if (std::exchange(hasOpenedBuyPopup, true)) return;
    auto popup = LoadScreen<BuyBoostPopup>(BuyBoostPopup::PopupPath);
    popup->Setup({.item = currencyID,
                  .picture = boostImage->picture,
                  .quantity = boost->purchaseQuantity,
                  .cost = boost->purchaseCost,
                  .title = boost->name,
                  .description = boost->description});
    popup->OnPopupClosed.Add(this, [this] { hasOpenedBuyPopup = false; });
    CurrentScene().PopupManager->LaunchPopup(popup, true);
}

void PreGameBoostButton::Describe(Fields& fields) {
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
    fields.Operation("OnPressed", &PreGameBoostButton::OnPressed);
}
