/*
 * Opens the dialogue manager's rows from a single button.
 */
#include "game/debug/cheats/DialogueCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(ManageDialogues) { popup.AddNextPopupButton("Manage Dialogues", AddDialogueManager); }
