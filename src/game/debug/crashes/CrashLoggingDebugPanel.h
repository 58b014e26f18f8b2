#pragma once
class DebugRows;

// The buttons with which testers provoke crash reports, on the debug page and in the debug popups.
void AddCrashLoggingDebugControls(DebugRows& rows);
