/*
 * Fills a popup with the deep link controls and builds it again whenever they call back.
 */
#include "game/debug/cheats/DeepLinkCheats.h"
#include "game/debug/popup/DebugSections.h"

static void FillDeepLinkPopup(DebugPopup& popup) {
    AddDeepLinkControls(popup, [shown = Ref(&popup)] {
        // The callback may outlive the popup.
        if (!shown) return;
        shown->ClearRows();
        FillDeepLinkPopup(*shown);
    });
}

DEBUG_SECTION(DeepLinking) { popup.AddNextPopupButton("Deep Linking", FillDeepLinkPopup); }
