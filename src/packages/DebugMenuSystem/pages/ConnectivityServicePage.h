#pragma once

class DebugRows;

// Shows whether the game may go online and why, and lets a tester decide it.  The page and a debug popup share it.
void AddConnectivityControls(DebugRows& rows);
