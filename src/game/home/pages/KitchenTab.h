#pragma once
#include "UnlockableTab.h"
#include "game/menu/services/IFurnishingMode.h"

// The page of the kitchen's sets.  It opens on the set that the player is working on.
class KitchenTab : public UnlockableTab, public IKitchenCustomizationModeResponder {
public:
    void Started() override;
    void Focused(FocusState state) override;
    void OnKitchenCustomizationModeChanged(CustomizationMode mode) override;

private:
    void RebuildPanels() override;
    Routine FocusWhenLaidOut();
    void OnTutorialPlayed(const std::string& name);
    void OnTutorialComplete();

    Routine focusRoutine;
};
