#pragma once
#include "base/Base.h"

// How an attempt at a level has ended.  Only analytics tell that the player has tried again at once, or has skipped a
// mini-game.
ENUM(LevelOutcome, None, Won, Lost, Quit, Retry, Skipped);
