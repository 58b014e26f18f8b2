/*
 * Runs the button for one boost before a level: its state, quantity, countdown, purchase and
 * selection. The selection is kept in the level's configuration in two sets: SelectedPreGameBoosts
 * holds every chosen boost, ActiveInfinitePreGameBoosts those chosen because they are free for a
 * time. StateByItself derives the state from these sets and the inventory, on start and when the
 * unlimited item changes. Presses and the end of the countdown change state and sets together
 * through Select and Deselect.
 */
#include "PreGameBoostButton.h"

#include "engine/Engine.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"

static constexpr float timerInterval = 1;

// ---- What it shows ----

void PreGameBoostButton::Started() {
    boostData = LevelServices::Current().Content().match->preGameBoosts.GetData(currencyID);
    state = StateByItself();
    ShowUnlockLevel(LevelServices::Current().Content().match->preGameBoosts.UnlockLevel);
    MenuServices::Current().inventory->OnItemChanged.Add(this, &PreGameBoostButton::OnItemChanged);
    UpdateInfiniteBoostTimer(TimeFormatType::LongVariable);
    UpdateQuantityShown();
}

bool PreGameBoostButton::AreUnlocked() {
    LevelServices& services = LevelServices::Current();
    // The higher of the two counts: with stage 12 chosen and level 80 reached, an unlock level of
    // 30 is met.
    const int level = std::max(services.levels.LevelIndex(),
                               services.player->ReachedLevel());  // a league's stage is an earlier level
    return level >= services.Content().match->preGameBoosts.UnlockLevel || services.levels.IsDebugLevel();
}

// What the player chose for the last attempt stays; what was chosen for being free is decided anew.
BoostButton::ButtonState PreGameBoostButton::StateByItself() {
    LevelServices& services = LevelServices::Current();
    LevelConfigurationDataProvider& levels = services.levels;
    // An entry in the infinite set means that the selection was made here and not by the player,
    // so both go. If time is left, both are put back below.
    if (levels.ActiveInfinitePreGameBoosts.erase(currencyID)) levels.SelectedPreGameBoosts.erase(currencyID);
    bool isSelected = levels.SelectedPreGameBoosts.contains(currencyID);
    bool isLocked = !boostData || !AreUnlocked();
    // A boost that is already selected is not locked, even below the unlock level.
    if (isLocked && !isSelected) return ButtonState::Locked;
    if (InfiniteTimeRemaining() == 0s) return isSelected ? ButtonState::Selected : ButtonState::Normal;
    // A boost the player chose himself also enters the infinite set here, so it too is dropped
    // when the time is over.
    levels.SelectedPreGameBoosts.insert(currencyID);
    levels.ActiveInfinitePreGameBoosts.insert(currencyID);
    return ButtonState::InfiniteSelected;
}

void PreGameBoostButton::SetVisualState() {
    BoostButton::SetVisualState();
    bool isInfinite = state == ButtonState::Infinite || state == ButtonState::InfiniteSelected;
    infinityLabel->SetActive(isInfinite);
    infinitySymbol->SetActive(isInfinite);
}

void PreGameBoostButton::OnItemChanged(const std::string& item) {
    if (item == currencyID) UpdateQuantityShown();
    if (item != unlimitedResourceID) return;
    // Runs before the state is derived anew: if the time has dropped to zero, this deselects the
    // boost first.
    UpdateInfiniteBoostTimer(TimeFormatType::LongVariable);
    state = StateByItself();  // it may have come from the shop above this popup
    SetVisualState();
}

void PreGameBoostButton::UpdateQuantityShown() {
    ShowQuantity(MenuServices::Current().inventory->GetShownQuantity(currencyID));
}

// ---- Without limit ----

Duration PreGameBoostButton::InfiniteTimeRemaining() const {
    std::int64_t end = MenuServices::Current().inventory->GetShownQuantity(unlimitedResourceID);
    // The quantity is an end time in seconds. With an end of 1000 and a clock at 940, 60 s remain;
    // at 1010 the difference is -10 and becomes 0, as it does for an item never owned.
    return std::chrono::seconds(std::max<std::int64_t>(0, end - TimeUtils::GetUtcNow()));
}

void PreGameBoostButton::Update(float) {
    // Counts realDelta instead of the argument, and refreshes the text about once a second rather
    // than each frame.
    sinceTimerUpdate += Engine::Current().realDelta;
    if (sinceTimerUpdate < timerInterval) return;
    sinceTimerUpdate = 0;
    UpdateInfiniteBoostTimer(TimeFormatType::MixedVariable);
}

void PreGameBoostButton::UpdateInfiniteBoostTimer(TimeFormatType format) {
    if (Duration remaining = InfiniteTimeRemaining(); remaining > 0s) {
        infinityLabelText->text = LocalizationManager::LocalizeTimeSpan(remaining, format);
        return;
    }
    infiniteBoostTooltip->SetActive(false);
    // The state guard makes this happen once: Deselect sets Normal, so later ticks with no time
    // left do nothing more here.
    if (state == ButtonState::InfiniteSelected) Deselect();
}

void PreGameBoostButton::ExplainInfiniteBoost() {
    // The boost stays selected; a press only explains why it can't be taken off.
    AnimateSelection(true);
    infiniteBoostTooltipText->text = unlimitedResourceTooltipKey;
    infiniteBoostTooltip->SetActive(true);
    Engine::Current().sounds.Play(audioEventSelected);
}

// ---- The player ----

void PreGameBoostButton::OnPressed() {
    switch (state) {
    // Normal covers both a boost in stock and one that has run out; the latter leads to the shop
    // offer.
    case ButtonState::Normal: return CanBeUsed() ? Select() : Buy();
    case ButtonState::Selected: return Deselect();
    case ButtonState::Infinite:
    case ButtonState::InfiniteSelected: return ExplainInfiniteBoost();
    case ButtonState::Locked: TriggerAnimation("Locked"); return Engine::Current().sounds.Play(audioEventLocked);
    }
}

void PreGameBoostButton::Select() {
    state = ButtonState::Selected;
    LevelServices::Current().levels.SelectedPreGameBoosts.insert(currencyID);
    AnimateSelection(true);
    SetVisualState();
    Engine::Current().sounds.Play(audioEventSelected);
}

void PreGameBoostButton::Deselect() {
    state = ButtonState::Normal;
    LevelServices::Current().levels.SelectedPreGameBoosts.erase(currencyID);
    // Erased together with the selection, or StateByItself would take a later choice by the player
    // for a free one and drop it.
    LevelServices::Current().levels.ActiveInfinitePreGameBoosts.erase(currencyID);
    AnimateSelection(false);
    SetVisualState();
    Engine::Current().sounds.Play(audioEventDeselected);
}

void PreGameBoostButton::Buy() {
    if (!boostData) return;
    // There may be no popup, and then nothing is bought or selected.
    if (auto popup =
            OfferMore(boostData->purchaseQuantity, boostData->purchaseCost, boostData->name, boostData->description))
        popup->OnAutoSelectBoostAction.Add(this, &PreGameBoostButton::OnBought);
}

void PreGameBoostButton::OnBought() {
    // The state may have changed behind the popup, for example to InfiniteSelected through
    // OnItemChanged, and must not be overwritten.
    if (state == ButtonState::Normal) Select();
}

void PreGameBoostButton::Describe(Fields& fields) {
    BoostButton::Describe(fields);
    fields("unlimitedResourceID", unlimitedResourceID);
    fields("unlimitedResourceTooltipKey", unlimitedResourceTooltipKey);
    fields("infinitySymbol", infinitySymbol).Required();
    fields("infinityLabel", infinityLabel).Required();
    fields("infinityLabelText", infinityLabelText).Required();
    fields("infiniteBoostTooltip", infiniteBoostTooltip).Required();
    fields("infiniteBoostTooltipText", infiniteBoostTooltipText).Required();
    fields.Operation("OnPressed", &PreGameBoostButton::OnPressed).Required();
}
