/*
 * Offers the recipe controls in a popup and the star editor directly.
 */
#include "game/debug/cheats/RecipeCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(RecipeCheats) { popup.AddPopupButton("Recipe Debug Cheats", AddRecipeControls); }

DEBUG_SECTION(GiveRecipeStars) { AddRecipeStarsEditor(popup); }
