/*
 * Enters the debug classes in the given Types, each under a full name, and the crash logging
 * settings as a settings model.
 */
#include "RegisterDebug.h"

#include "game/debug/crashes/CrashLoggingSettingsModel.h"
#include "game/debug/log/DebugOutputViewer.h"
#include "game/debug/overlays/DebugCurrentScore.h"
#include "game/debug/overlays/DebugPositionableModel.h"
#include "game/debug/overlays/DialoguePlayback.h"
#include "game/debug/overlays/QJDownloadDebug.h"
#include "game/debug/overlays/RuntimeFiltersController.h"
#include "game/debug/popup/DebugPopup.h"
#include "game/debug/popup/DebugUIController.h"
#include "game/debug/popupviewer/DebugPopupViewerUI.h"
#include "game/settings/SettingsModels.h"

// Pages register themselves, with DEBUG_PAGE.
void RegisterDebug(Types& types) {
    // In ShowScreen.cpp, IsPopup compares the part of a popup type's name after the last dot with
    // a screen's root tag. If that part changes here, the tag has to change with it.
    types.Add<DebugCurrentScore>("Vantrel.Debug.DebugCurrentScore");
    types.Add<DebugOutputViewer>("Vantrel.Debug.DebugOutputViewer");
    types.Add<DebugPopup>("Vantrel.Debug.DebugPopup");
    types.Add<DebugPopupViewerUI>("Vantrel.Debug.DebugPopupViewerUI");
    types.Add<DebugPositionableModel>("Vantrel.Debug.DebugPositionableModel");
    types.Add<DebugUIController>("Vantrel.Debug.DebugUIController");
    types.Add<DialoguePlayback>("Vantrel.Debug.DialoguePlayback");
    types.Add<QJDownloadDebug>("Vantrel.Debug.QJDownloadDebug");
    types.Add<RuntimeFiltersController>("Vantrel.Debug.RuntimeFiltersController");

    // Settings models are added by a function of their own, not through the types argument.
    AddSettingsModel<CrashLoggingSettingsModel>("Vantrel.CrashLoggingSettingsModel");
}
