#pragma once

class DebugRows;

// What the counters show, within what the inventory holds.  What is still on its way to them comes on top.
void SetShownQuantity(const std::string& item, std::int64_t quantity);
void SetLivesNumber(int lives);  // and lets the missing ones grow back
void AddLivesEditor(DebugRows& rows);
void AddCoinsEditor(DebugRows& rows);
void AddBoostEditors(DebugRows& rows);  // these add their number instead of setting it
void AddRemoveAllBoostsButton(DebugRows& rows);
