#pragma once

class DebugRows;

namespace ChefLeagueCheats {
void SkipToEndOfContent();  // as if the player had just won the last level
void AddControls(DebugRows& rows);
}
