#pragma once

class DebugRows;

// A button for each haptic effect.  They are felt only where haptics are switched on.
void AddHapticsDebugControls(DebugRows& rows);
