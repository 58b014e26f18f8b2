/*
 * Opens two popups, one for the starter bundle and one for the sale validation checks.
 */
#include "game/debug/cheats/SaleCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(StarterBundle) { popup.AddPopupButton("Starter Bundle", AddStarterBundleControls); }

DEBUG_SECTION(SaleValidationChecks) { popup.AddPopupButton("Sale Validation Checks", AddSaleValidationChecks); }
