#pragma once
#include "engine/Scene.h"

// Marks what spends, buys or starts an advert when it is pressed.  A popup that shows one waits longer until a player
// who is still tapping has paused.
class Costly : public Component {};
