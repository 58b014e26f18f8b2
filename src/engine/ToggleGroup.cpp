/*
 * Collects a group's toggles afresh at each call, and switches off all but the chosen one without
 * raising their `changed`.
 */
#include "ToggleGroup.h"

Ref<ToggleGroup> ToggleGroup::Of(const Toggle& toggle) {
    return toggle.joinsGroup ? toggle.Object().GetInParents<ToggleGroup>() : nullptr;
}

std::vector<Ref<Toggle>> ToggleGroup::Members() const {
    auto toggles = Object().GetAll<Toggle>(true);
    // Drops toggles that belong to a nearer group or to none.
    std::erase_if(toggles, [this](const Ref<Toggle>& toggle) { return Of(*toggle).Get() != this; });
    return toggles;
}

Ref<Toggle> ToggleGroup::Selected() const {
    for (const Ref<Toggle>& toggle : Members())
        if (toggle->isOn) return toggle;
    return nullptr;
}

void ToggleGroup::SwitchOffAllBut(const Toggle& chosen) {
    for (const Ref<Toggle>& toggle : Members())
        if (toggle.Get() != &chosen) toggle->SetIsOn(false);
}
