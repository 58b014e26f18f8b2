/*
 * Offers jumps through the kitchen's tasks on one page, and unlocks or applies its customization
 * sets on the other. Both look up the KitchenCustomizationController when they open, and it may be
 * absent.
 */
#include "game/debug/cheats/KitchenCheats.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Jumps through the kitchen's tasks.
class KitchenDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        // Without a kitchen only this toggle is missing; the controls below are added all the
        // same.
        if (auto kitchen = KitchenCustomizationController::Find())
            AddToggle("The task list reveals a set", kitchen->DebugForceSetReveal,
                      [=](bool isOn) { kitchen->DebugForceSetReveal = isOn; });
        AddOutlineControls(*this);
        AddKitchenControls(*this);
    }
};
DEBUG_PAGE(KitchenDebugPage);

class KitchenSetsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto kitchen = KitchenCustomizationController::Find();
        if (!kitchen) return void(AddLabel("There is no kitchen."));
        for (const KitchenCustomizationThemeSO& theme : kitchen->KitchenCustomizationData.Themes) {
            // The id is copied into the handler, which then needs no reference to the theme.
            AddButton("Unlock " + theme.ThemeId, [=, id = theme.ThemeId] { KitchenJumps(*kitchen).UnlockTheme(id); });
            AddButton("Apply " + theme.ThemeId, [=, id = theme.ThemeId] { KitchenJumps(*kitchen).ApplyTheme(id); });
        }
    }
};
DEBUG_PAGE(KitchenSetsDebugPage);
