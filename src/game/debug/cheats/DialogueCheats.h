#pragma once

class DebugPopup;

// Plays any of the mascot's dialogues, or all in turn.  Meanwhile the popups are out of sight; a touch brings them
// back.
void AddDialogueManager(DebugPopup& popup);
