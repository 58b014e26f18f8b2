#pragma once
#include "SignalBus.h"
#include "game/framework/Refs.h"

// Tells the game's bus, where there is one.
template<class T> void Fire(const T& signal) {
    if (auto bus = Project().SignalBus) bus->Fire(signal);
}
