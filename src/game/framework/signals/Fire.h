#pragma once
#include "SignalBus.h"
#include "game/framework/Refs.h"

// Fires a signal on the running game's bus.  Does nothing if there is no bus.
template<class T> void Fire(const T& signal) {
    if (auto bus = Project().SignalBus) bus->Fire(signal);
}
