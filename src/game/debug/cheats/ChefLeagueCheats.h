/*
 * Declares the debug rows that show and steer the end-of-content event.
 */
#pragma once

class DebugRows;

namespace ChefLeagueCheats {
void AddControls(DebugRows& rows);
}
