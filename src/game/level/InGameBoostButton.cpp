#include "InGameBoostButton.h"

#include "BuyBoostPopup.h"
#include "LevelServices.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"

// ---- What it does ----

void InGameBoostDescriptionPanel::ShowPanel(const InGameBoostEntityData& boost, const std::string& picture) {
    titleText->text = boost.name;
    descriptionText->text = boost.usageDescription;
    boostIcon->picture = picture;
    Switch("Hide", "Show");
    OnShow.Raise();
}

void InGameBoostDescriptionPanel::HidePanel() {
    Switch("Show", "Hide");
    OnHide.Raise();
}

void InGameBoostDescriptionPanel::Switch(const char* from, const char* to) {
    for (Ref<::Animator> each : {Animator, darkenLayer}) {
        each->ResetTrigger(from);
        each->SetTrigger(to);
    }
}

void InGameBoostDescriptionPanel::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("titleText", titleText).Required();
    fields("descriptionText", descriptionText).Required();
    fields("boostIcon", boostIcon).Required();
    fields("darkenLayer", darkenLayer).Required();
}

// ---- The button ----

static bool IsUnlimited(const std::string& boost, const RawModeData& mode) {
    return (boost == "InGameBoostDamageCell" && mode.hasUnlimitedHammers)
           || (boost == "InGameBoostDamageColumn" && mode.hasUnlimitedPeelers)
           || (boost == "InGameBoostDamageRow" && mode.hasUnlimitedKnifes)
           || (boost == "InGameBoostShuffle" && mode.hasUnlimitedWhiskers);
}

void InGameBoostButton::SetUp(MatchGameController& newMatch) {
    match = &newMatch;
    const Level& level = match->level;
    boost = level.content->inGameBoosts.GetData(currencyID);
    isUnlimited = IsUnlimited(currencyID, level.setup.data.mode);
    LevelServices& services = Services();
    bool isLocked =
        !boost || (services.progress->LevelToPlay() < boost->unlockLevel && !services.levels.IsDebugLevel());
    state = isLocked ? ButtonState::Locked : ButtonState::Normal;
    services.inventory->OnItemChanged.Remove(this, &InGameBoostButton::OnItemChanged);
    services.inventory->OnItemChanged.Add(this, &InGameBoostButton::OnItemChanged);
    OnItemChanged(currencyID);
}

void InGameBoostButton::OnItemChanged(const std::string& item) {
    if (item != currencyID) return;
    int before = std::exchange(quantity, Services().inventory->GetQuantity(item));
    quantityText->text = std::to_string(quantity);
    if (hasOpenedBuyPopup && quantity > before) Select();
    SetVisualState();
}

void InGameBoostButton::SetVisualState() {
    bool isNormal = state == ButtonState::Normal, isThere = quantity > 0 || isUnlimited;
    unlockedPanel->SetActive(state != ButtonState::Locked);
    lockedPanel->SetActive(state == ButtonState::Locked);
    selectedTick->SetActive(state == ButtonState::Selected);
    counterBadge->SetActive(isNormal && isThere);
    quantityText->Object().SetActive(!isUnlimited);
    unlimitedImage->SetActive(isUnlimited);
    addMorePanel->SetActive(isNormal && !isThere);
    card->picture = state == ButtonState::Selected ? "card-on" : "card";
}

void InGameBoostButton::OnPressed() {
    if (!match || state == ButtonState::Locked) return;
    if (state == ButtonState::Selected) return Deselect();
    if (!match->SelectedInGameBoost.empty()) return;
    if (quantity > 0 || isUnlimited)
        Select();
    else
        BuyMore();
}

void InGameBoostButton::Select() {
    if (state == ButtonState::Selected || !match->SelectedInGameBoost.empty()) return;
    match->SelectedInGameBoost = currencyID;
    state = ButtonState::Selected;
    Animator->ResetTrigger("Deselected");
    TriggerAnimation("Selected");
    descriptionPanel->ShowPanel(*boost, boostImage->picture);
    Engine::Current().sounds.Play("gameplay/boost_boostButton_select");
    SetVisualState();
}

void InGameBoostButton::Deselect() {
    if (match->SelectedInGameBoost == currencyID) match->SelectedInGameBoost.clear();
    state = ButtonState::Normal;
    Animator->ResetTrigger("Selected");
    TriggerAnimation("Deselected");
    descriptionPanel->HidePanel();
    Engine::Current().sounds.Play("gameplay/boost_boostButton_deselect");
    SetVisualState();
}

// The board lets go of a boost once it was used.
void InGameBoostButton::Update(float) {
    if (state == ButtonState::Selected && match->SelectedInGameBoost != currencyID) Deselect();
}

void InGameBoostButton::BuyMore() {
    if (std::exchange(hasOpenedBuyPopup, true)) return;
    auto popup = LoadScreen<BuyBoostPopup>(BuyBoostPopup::PopupPath);
    popup->Setup({.item = currencyID,
                  .picture = boostImage->picture,
                  .quantity = boost->purchaseQuantity,
                  .cost = boost->purchaseCost,
                  .title = boost->name,
                  .description = boost->purchaseDescription});
    popup->OnPopupClosed.Add(this, [this] { hasOpenedBuyPopup = false; });
    CurrentScene().PopupManager->LaunchPopup(popup, true);
}

void InGameBoostButton::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("currencyID", currencyID).Required();
    fields("button", button).Required();
    fields("unlockedPanel", unlockedPanel).Required();
    fields("lockedPanel", lockedPanel).Required();
    fields("counterBadge", counterBadge).Required();
    fields("addMorePanel", addMorePanel).Required();
    fields("selectedTick", selectedTick).Required();
    fields("unlimitedImage", unlimitedImage).Required();
    fields("quantityText", quantityText).Required();
    fields("boostImage", boostImage).Required();
    fields("card", card).Required();
    fields("descriptionPanel", descriptionPanel).Required();
    fields.Operation("OnPressed", &InGameBoostButton::OnPressed);
}
