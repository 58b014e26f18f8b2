#pragma once
#include "base/Base.h"

// Gives a copy of all that the player has stored to other programs, without his login.  Ends with what to tell the
// tester: where it lies, or why there is none.
Task<std::string> ShareSaveGame();
