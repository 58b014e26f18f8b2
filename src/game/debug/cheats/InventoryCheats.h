#pragma once

class DebugRows;

void SetOwnedQuantity(const std::string& item, std::int64_t quantity);  // within what the inventory holds
void SetLivesNumber(int lives);                                         // and lets the missing ones grow back
void AddLivesEditor(DebugRows& rows);
void AddCoinsEditor(DebugRows& rows);
void AddBoostEditors(DebugRows& rows);  // these add their number instead of setting it
void AddRemoveAllBoostsButton(DebugRows& rows);
