// The quality controls.
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/framework/quality/QualityController.h"

DEBUG_SECTION(Quality) {
    Ref<QualityController> quality = Project().QualityController;
    // Both labels are live, so they show the effect of the two buttons below.
    popup.AddLiveLabel([=] { return "Current quality: " + quality->GetCurrentQuality(); });
    popup.AddLiveLabel([=] {
        const std::string& name = quality->CurrentSettings().name;
        // Settings without a name show as "Current config: ERROR".
        return "Current config: " + (name.empty() ? "ERROR" : name);
    });
    // The flag chooses between the two qualities: false is SD, true is HD.
    popup.AddButton("Set SD Quality", [=] { quality->SetQuality(false); });
    popup.AddButton("Set HD Quality", [=] { quality->SetQuality(true); });
}
