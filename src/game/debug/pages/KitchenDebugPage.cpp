#include "game/debug/cheats/KitchenCheats.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Jumps through the kitchen's tasks and sets, and dresses it.
class KitchenDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddKitchenControls(*this);
        AddOutlineControls(*this);
        auto kitchen = KitchenCustomizationController::Find();
        if (!kitchen) return;
        AddToggle("The task list reveals a set", kitchen->DebugForceSetReveal,
                  [=](bool isOn) { kitchen->DebugForceSetReveal = isOn; });
        AddHeading("Sets");
        for (const KitchenCustomizationThemeSO& theme : kitchen->KitchenCustomizationData.Themes) {
            AddButton("Unlock " + theme.ThemeId, [=, id = theme.ThemeId] { kitchen->DebugUnlockThemeByName(id); });
            AddButton("Wear " + theme.ThemeId, [=, id = theme.ThemeId] { kitchen->DebugApplyThemeByName(id); });
        }
    }
};
DEBUG_PAGE(KitchenDebugPage);
