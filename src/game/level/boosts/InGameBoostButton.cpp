/*
 * Lets the player pick one boost for the next tap and keeps card, match and inventory in step. The
 * choice itself stands in match->selectedInGameBoost; state mirrors it, and Update deselects when
 * the match no longer holds this boost. SetUp must run first, as OnPressed does nothing without a
 * match. Inventory changes arrive through OnItemChanged and refresh the count, and a rise while
 * the buy popup is open counts as a purchase.
 */
#include "InGameBoostButton.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/effects/ParticleSystemManager.h"
#include "game/level/LevelServices.h"

void InGameBoostButton::SetUp(MatchGameController& newMatch) {
    match = &newMatch;
    // Done while state still tells of the last level's choice; if state were set first, the sound
    // loop, panel and dark layer would stay on.
    Deselect();
    boostData = match->level.content->inGameBoosts.GetData(currencyID);
    LevelServices& services = LevelServices::Current();
    bool followsProgress = services.player && !services.levels.IsDebugLevel();  // the editor has no player
    // Unknown boosts are locked, and since a locked card neither selects nor offers, later code
    // may use boostData without a check.
    bool isLocked = !boostData || (followsProgress && services.player->ReachedLevel() < boostData->unlockLevel);
    state = isLocked ? ButtonState::Locked : ButtonState::Normal;
    if (boostData) ShowUnlockLevel(boostData->unlockLevel);
    // SetUp runs for each new level, and a second subscription would handle each change twice.
    services.inventory->OnItemChanged.Remove(this, &InGameBoostButton::OnItemChanged);
    services.inventory->OnItemChanged.Add(this, &InGameBoostButton::OnItemChanged);
    UpdateQuantityVisual();
}

void InGameBoostButton::OnItemChanged(const std::string& item) {
    if (item == currencyID) UpdateQuantityVisual();
}

void InGameBoostButton::UpdateQuantityVisual() {
    int held = MenuServices::Current().inventory->GetQuantity(currencyID);
    // Compared before ShowQuantity stores the new count: going from 0 to 3 with the popup open is
    // a purchase, a fall is not.
    if (hasOpenedBuyPopup && held > quantity) OnBought();
    quantityText->Object().SetActive(!IsUnlimited);
    unlimitedImage->SetActive(IsUnlimited);
    ShowQuantity(held);
}

void InGameBoostButton::OnBought() {
    if (auto& effects = CurrentScene().ParticleSystemManager)
        effects->CreateParticleFX("Prefabs/Effects/Sparkles", boostImage->Object());
    if (button->interactable) Select();
}

void InGameBoostButton::OnPressed() {
    if (!match) return;
    Sounds& sounds = Engine::Current().sounds;
    if (state == ButtonState::Locked) {
        TriggerAnimation("Locked");
        return sounds.Play(audioEventLocked);
    }
    if (state == ButtonState::Selected) {
        Deselect();
        return sounds.Play(audioEventDeselected);
    }
    // Another boost is chosen already and has to be let go first.
    if (!match->selectedInGameBoost.empty()) return;
    if (!CanBeUsed()) {
        OfferMore(boostData->purchaseQuantity, boostData->purchaseCost, boostData->name,
                  boostData->purchaseDescription);
        return;
    }
    Select();
    // Select refuses while the raised order from the last choice is still set, and then no sound
    // may start.
    if (state != ButtonState::Selected) return;
    isSelectedAudioPlaying = true;
    sounds.Play(audioEventSelected);
    sounds.Play(audioSelectedStateLoop);
}

void InGameBoostButton::Select() {
    if (state != ButtonState::Normal || Object().order) return;
    match->selectedInGameBoost = currencyID;
    state = ButtonState::Selected;
    AnimateSelection(true);
    descriptionPanel->ShowPanel(*boostData, boostImage->picture);
    darkenLayer->Show();
    Object().order = canvasSortOrderWhenSelected;
    SetVisualState();
}

void InGameBoostButton::Deselect() {
    if (state != ButtonState::Selected) return;
    // Cleared only if it is still this boost, so another card's choice survives.
    if (match->selectedInGameBoost == currencyID) match->selectedInGameBoost.clear();
    StopSelectedSound();
    state = ButtonState::Normal;
    AnimateSelection(false);
    descriptionPanel->HidePanel();
    darkenLayer->Hide();
    SetVisualState();
}

void InGameBoostButton::StopSelectedSound() {
    // The exchange stops the loop once, however often Deselect and Disabled call this.
    if (std::exchange(isSelectedAudioPlaying, false)) Engine::Current().sounds.StopSound(audioSelectedStateLoop);
}

// The board lets go of a boost once it was used.
void InGameBoostButton::Update(float) {
    if (state == ButtonState::Selected && match->selectedInGameBoost != currencyID) Deselect();
}

void InGameBoostButton::Describe(Fields& fields) {
    BoostButton::Describe(fields);
    fields("button", button).Required();
    fields("unlimitedImage", unlimitedImage).Required();
    fields("descriptionPanel", descriptionPanel).Required();
    fields("darkenLayer", darkenLayer).Required();
    fields("canvasSortOrderWhenSelected", canvasSortOrderWhenSelected);
    fields("audioSelectedStateLoop", audioSelectedStateLoop);
    fields.Operation("OnPressed", &InGameBoostButton::OnPressed).Required();
    fields.Operation("ResetCanvasSorting", &InGameBoostButton::ResetCanvasSorting).Required();
}
