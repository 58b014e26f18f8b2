#include "engine/Device.h"
#include "game/debug/cheats/AppCheats.h"
#include "game/debug/crashes/CrashLoggingDebugPanel.h"
#include "game/framework/Refs.h"
#include "game/framework/quality/QualityController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/pages/HapticsDebugPage.h"

// The app itself: picture quality, memory, language, haptics and crash reports.  The player's age and the clearing of
// the cache belong here too, once their features exist.
class AppDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLabel("Device Model: " + Device::Model());
        AddLiveLabel([] { return "Current Quality:" + Project().QualityController->GetCurrentQuality(); });
        AddButton("SD", [] { Project().QualityController->SetQuality(false); });
        AddButton("HD", [] { Project().QualityController->SetQuality(true); });
        BeginRow();
        AddUnloadAssetsButton(*this);
        AddFpsToggle(*this);

        AddHeading("Language");
        AddLiveLabel([] { return "Language:" + CurrentLanguageName(); });
        AddLanguageButtons(*this);

        AddHeading("Haptics");
        AddHapticsDebugControls(*this);

        AddHeading("Crash reports");
        AddCrashLoggingDebugControls(*this);
    }
};
DEBUG_PAGE(AppDebugPage);
