/*
 * Puts controls that concern the whole app on one page. Many of the rows come from shared helpers
 * that take the page as the place to add to, so their behaviour is changed in the helpers and not
 * here. The labels for quality and language are live and follow the buttons.
 */
#include "engine/Device.h"
#include "game/debug/cheats/AppCheats.h"
#include "game/debug/crashes/CrashLoggingDebugPanel.h"
#include "game/framework/Refs.h"
#include "game/framework/quality/QualityController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/pages/HapticsDebugPage.h"

// The app itself: picture quality, memory, language, haptics and crash reports.
class AppDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddLabel("Device Model: " + Device::Model());
        AddLiveLabel([] { return "Current Quality:" + Project().QualityController->GetCurrentQuality(); });
        // SetQuality takes a flag and no name: false for SD, true for HD.
        AddButton("SD", [] { Project().QualityController->SetQuality(false); });
        AddButton("HD", [] { Project().QualityController->SetQuality(true); });
        BeginRow();
        AddUnloadAssetsButton(*this);
        AddClearCacheButton(*this);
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
