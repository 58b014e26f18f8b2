#pragma once
#include "engine/Widgets.h"

inline void RegisterEngineTypesOnce() {
    [[maybe_unused]] static const bool isRegistered = (RegisterEngineTypes(Types::All()), true);
}
