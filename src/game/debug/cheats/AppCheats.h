#pragma once
// Rows that the app's pages and the debug popups share.

class DebugRows;

void AddFpsToggle(DebugRows& rows);
void AddUnloadAssetsButton(DebugRows& rows);
void AddClearCacheButton(DebugRows& rows);
void AddLanguageButtons(DebugRows& rows, std::function<void()> onChanged = nullptr);
std::string CurrentLanguageName();

// A text field, and how its text is measured and encoded: to try what the game makes of emoji.
void AddTextInputTest(DebugRows& rows);
