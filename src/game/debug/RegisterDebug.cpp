#include "RegisterDebug.h"

#include "game/debug/log/DebugOutputViewer.h"
#include "game/debug/popup/DebugPopup.h"
#include "game/debug/popupviewer/DebugPopupViewerUI.h"

// Pages register themselves, with DEBUG_PAGE.
void RegisterDebug(Types& types) {
    types.Add<DebugOutputViewer>("Vantrel.Debug.DebugOutputViewer");
    types.Add<DebugPopup>("Vantrel.Debug.DebugPopup");
    types.Add<DebugPopupViewerUI>("Vantrel.Debug.DebugPopupViewerUI");
}
