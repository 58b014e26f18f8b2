/*
 * Offers the controls of ChefLeagueCheats in a popup behind one button.
 */
#include "game/debug/cheats/ChefLeagueCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(DebugEocEventPopup) { popup.AddPopupButton("Debug EOC Event Popup", ChefLeagueCheats::AddControls); }
