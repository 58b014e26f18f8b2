/*
 * Puts the crash logging controls directly into the section's popup.
 */
#include "game/debug/crashes/CrashLoggingDebugPanel.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(CrashLogging) { AddCrashLoggingDebugControls(popup); }
