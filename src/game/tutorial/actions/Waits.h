#pragma once
#include "base/Base.h"

// Remembers, for a wait, that an event was raised.  The event forgets it when the wait is over or is cut off.
struct Heard : Tracked {
    bool isRaised = false;
    void OnRaised() { isRaised = true; }
};
