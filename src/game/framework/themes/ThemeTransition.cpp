/*
 * Holds a change of theme back until the curtains begin to open or the curtain is disabled,
 * whichever comes first. ChangeTheme must store the action before it closes the curtains, since
 * the opening event runs whatever is stored.
 */
#include "ThemeTransition.h"

#include "ThemeManager.h"
#include "game/framework/Refs.h"

void ThemeTransition::Created() {
    if (Project().ThemeManager) Project().ThemeManager->RegisterTransition(this);
    OnCurtainsBeginOpening.Add(this, &ThemeTransition::ApplyTheme);
}

void ThemeTransition::ChangeTheme(std::function<void()> newApply) {
    apply = std::move(newApply);
    CloseCurtains();
}

void ThemeTransition::ApplyTheme() {
    // Emptied before the call, so an action runs once and one that it stores itself is kept.
    if (auto action = std::exchange(apply, nullptr)) Guard("a change of theme", action);
}

// Whoever waits for the change must not wait for a curtain that is gone.
void ThemeTransition::Disabled() {
    Hide();
    ApplyTheme();
}

void ThemeTransition::Describe(Fields& fields) {
    CurtainsController::Describe(fields);
    fields("themeId", themeId).Required();
    fields("OutOverridesIn", OutOverridesIn);
}
