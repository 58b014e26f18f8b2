#include "RegisterDebug.h"

#include "game/debug/popup/DebugPopup.h"

// Pages register themselves, with DEBUG_PAGE.
void RegisterDebug(Types& types) { types.Add<DebugPopup>("Vantrel.Debug.DebugPopup"); }
