/*
 * Runs the boost buttons of a level and the panel that explains the chosen boost. SetUp ties a
 * button to a match and must come before presses count; OnPressed then selects, deselects or
 * offers more to buy. The buttons share the match's SelectedInGameBoost, which holds one boost at
 * a time. Update compares it with the button's own boost and resets the button when they differ.
 */
#include "InGameBoostButton.h"

#include "LevelServices.h"
#include "engine/Engine.h"
#include "game/framework/ScreenEffects.h"

// ---- What it does ----

void InGameBoostDescriptionPanel::ShowPanel(const InGameBoostEntityData& boost, const std::string& picture) {
    titleText->text = boost.name;
    descriptionText->text = boost.usageDescription;
    boostIcon->picture = picture;
    // A Hide still waiting in the animator would otherwise close the panel again.
    ResetTrigger("Hide");
    TriggerAnimation("Show");
    darkenLayer->Show();
    OnShow.Raise();
}

void InGameBoostDescriptionPanel::HidePanel() {
    ResetTrigger("Show");
    TriggerAnimation("Hide");
    darkenLayer->Hide();
    OnHide.Raise();
}

void InGameBoostDescriptionPanel::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("titleText", titleText).Required();
    fields("descriptionText", descriptionText).Required();
    fields("boostIcon", boostIcon).Required();
    fields("darkenLayer", darkenLayer).Required();
}

// ---- The button ----

static bool HasUnlimited(const std::string& boost, const RawModeData& mode) {
    // Each flag of the mode frees one boost; a boost not named here is always counted.
    return (boost == "InGameBoostDamageCell" && mode.hasUnlimitedHammers)
           || (boost == "InGameBoostDamageColumn" && mode.hasUnlimitedPeelers)
           || (boost == "InGameBoostDamageRow" && mode.hasUnlimitedKnifes)
           || (boost == "InGameBoostShuffle" && mode.hasUnlimitedWhiskers);
}

void InGameBoostButton::SetUp(MatchGameController& newMatch) {
    match = &newMatch;
    const Level& level = match->level;
    boost = level.content->inGameBoosts.GetData(currencyID);
    isUnlimited = HasUnlimited(currencyID, level.setup.data.mode);
    LevelServices& services = Services();
    // A boost without data is locked, which keeps OnPressed from using the null pointer. With
    // unlockLevel 10 it is locked at level 9 and open at 10; a debug level skips this comparison.
    bool isLocked =
        !boost || (services.progress->LevelToPlay() < boost->unlockLevel && !services.levels.IsDebugLevel());
    state = isLocked ? ButtonState::Locked : ButtonState::Normal;
    quantityText->Object().SetActive(!isUnlimited);
    unlimitedImage->SetActive(isUnlimited);
    // Comes last, because it redraws the card at once from the state and isUnlimited set above.
    ListenToInventory();
}

void InGameBoostButton::OnPressed() {
    if (!match || state == ButtonState::Locked) return;
    if (state == ButtonState::Selected) return Deselect();
    // Another button's boost is chosen, and has to be let go first.
    if (!match->SelectedInGameBoost.empty()) return;
    if (quantity > 0 || isUnlimited)
        Select();
    else
        BuyMore(boost->purchaseQuantity, boost->purchaseCost, boost->name, boost->purchaseDescription);
}

void InGameBoostButton::Select() {
    // Repeats checks of OnPressed, since a purchase gets here straight from OnItemChanged.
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
    // When Update calls this, the match may already hold another boost, which must stay.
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

void InGameBoostButton::Describe(Fields& fields) {
    BoostButton::Describe(fields);
    fields("button", button).Required();
    fields("unlimitedImage", unlimitedImage).Required();
    fields("descriptionPanel", descriptionPanel).Required();
    fields.Operation("OnPressed", &InGameBoostButton::OnPressed);
}
