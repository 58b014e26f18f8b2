/*
 * Opens two popups, one with the kitchen's customization options and one with the outline
 * controls.
 */
#include "game/debug/cheats/KitchenCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(KitchenCustomization) { popup.AddPopupButton("Kitchen Customization Options", AddKitchenControls); }

DEBUG_SECTION(OutlinePostProcessing) { popup.AddPopupButton("Outline Post Processing", AddOutlineControls); }
