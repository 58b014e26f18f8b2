// Sets the player's lives, coins and boosts.
#include "game/debug/cheats/InventoryCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(Lives) { AddLivesEditor(popup); }
DEBUG_SECTION(Coins) { AddCoinsEditor(popup); }
DEBUG_SECTION(RemoveAllBoosts) { AddRemoveAllBoostsButton(popup); }
