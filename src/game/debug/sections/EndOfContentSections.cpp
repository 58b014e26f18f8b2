/*
 * Offers the controls of EndOfContentCheats in a popup behind one button.
 */
#include "game/debug/cheats/EndOfContentCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(DebugEocEventPopup) { popup.AddPopupButton("Debug EOC Event Popup", EndOfContentCheats::AddControls); }
