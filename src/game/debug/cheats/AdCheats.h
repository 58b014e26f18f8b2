#pragma once

class DebugRows;

void AddAdSwitches(DebugRows& rows);      // what testers force upon the game's own way to ads
void AddAdHistoryReset(DebugRows& rows);  // then no cap and no cooldown counts
