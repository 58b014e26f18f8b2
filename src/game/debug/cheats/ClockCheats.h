#pragma once

class DebugRows;

// Both show a clock and move it in steps.  The game's time follows; the server's does not.
void AddClockControls(DebugRows& rows);
void AddSessionEndControls(DebugRows& rows);  // when the last session seems to have ended
