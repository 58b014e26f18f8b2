#pragma once

class DebugRows;

void AddLivesEditor(DebugRows& rows);
void AddCoinsEditor(DebugRows& rows);
void AddBoostEditors(DebugRows& rows);  // these add their number instead of setting it
void AddRemoveAllBoostsButton(DebugRows& rows);
