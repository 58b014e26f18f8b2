/*
 * Opens the popup viewer, by hand or to capture every popup, in scenes that have a popup manager.
 */
#include "game/debug/popupviewer/DebugPopupViewerUI.h"
#include "game/framework/Refs.h"
#include "packages/BuildManager/Build.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Leads to the popup viewer.
class PopupDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        if (!CurrentScene().PopupManager) return void(AddLabel("This scene shows no popups."));
        AddLabel("Shows every popup with sample data, in each language and in several window sizes.");
        AddButton("Show popup viewer", [] { ShowPopupViewer(); });
        // The capture of all popups is not offered in production builds.
        if (Build::IsProduction()) return;
        AddButton("Capture all popups", [] { ShowPopupViewer()->StartAutomatedScreenShotCapture(); })->MarkDangerous();
    }

    static Ref<DebugPopupViewerUI> ShowPopupViewer() {
        // The debug menu closes before the viewer opens, and the viewer is returned so that a
        // capture can be started on it.
        CloseDebugMenu();
        return DebugPopupViewerUI::Open();
    }
};
DEBUG_PAGE(PopupDebugPage);
