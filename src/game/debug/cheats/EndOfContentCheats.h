/*
 * Lets a debug page steer the event after the last level.
 */
#pragma once

class DebugRows;

namespace EndOfContentCheats {
void AddControls(DebugRows& rows);
}
