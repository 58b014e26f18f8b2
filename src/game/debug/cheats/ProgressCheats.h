#pragma once

class DebugRows;

// Rows of the home screen's debug popup and of the progress page.
void AddLevelEditor(DebugRows& rows);
void AddSyncPlayerLevelButton(DebugRows& rows);
void AddSeasonButtons(DebugRows& rows);
