#pragma once
#include "base/Base.h"

class DebugRows;

// The link that has opened the game, and samples that arrive as if the device had sent them.  `refresh` shows the rows
// anew.
void AddDeepLinkControls(DebugRows& rows, std::function<void()> refresh);
