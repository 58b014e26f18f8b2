/*
 * Lets the player choose a boost for the coming level, or buy more when there are none left. The
 * choice is kept in SelectedPreGameBoosts of the level services rather than in the button, so
 * Started can restore it. A press then moves between Normal and Selected through SetSelected,
 * which updates that set, the state and the look together.
 */
#include "PreGameBoostButton.h"

#include "LevelContent.h"
#include "LevelServices.h"
#include "engine/Engine.h"

void PreGameBoostButton::Started() {
    LevelServices& services = Services();
    auto& boosts = services.Content().match->preGameBoosts;
    boost = boosts.GetData(currencyID);
    LevelConfigurationDataProvider& levels = services.levels;
    // With an UnlockLevel of 5, level 4 is locked and level 5 is not. A debug level lifts this
    // limit, but a boost without data stays locked.
    bool isLocked = !boost || (levels.LevelIndex() < boosts.UnlockLevel && !levels.IsDebugLevel());
    // An earlier choice is checked first, so it shows as Selected even where the boost would be
    // locked.
    state = levels.SelectedPreGameBoosts.contains(currencyID) ? ButtonState::Selected
            : isLocked                                        ? ButtonState::Locked
                                                              : ButtonState::Normal;
    ListenToInventory();
}

void PreGameBoostButton::OnPressed() {
    // A selected boost can be put back whatever the quantity, and a locked one ignores the press.
    if (state == ButtonState::Selected)
        SetSelected(false);
    else if (state == ButtonState::Normal && quantity > 0)
        SetSelected(true);
    else if (state == ButtonState::Normal)
        BuyMore(boost->purchaseQuantity, boost->purchaseCost, boost->name, boost->description);
}

void PreGameBoostButton::SetSelected(bool isSelected) {
    auto& selected = Services().levels.SelectedPreGameBoosts;
    if (isSelected)
        selected.insert(currencyID);
    else
        selected.erase(currencyID);
    // The state is set before SetVisualState, so that the look follows the new one. The inventory
    // is not touched here.
    state = isSelected ? ButtonState::Selected : ButtonState::Normal;
    TriggerAnimation(isSelected ? "Selected" : "Deselected");
    Engine::Current().sounds.Play(isSelected ? "gameplay/boost_boostButton_select"
                                             : "gameplay/boost_boostButton_deselect");
    SetVisualState();
}

void PreGameBoostButton::Describe(Fields& fields) {
    BoostButton::Describe(fields);
    fields.Operation("OnPressed", &PreGameBoostButton::OnPressed);
}
