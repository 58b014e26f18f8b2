#pragma once
#include "engine/Widgets.h"
#include "game/framework/RegisterFramework.h"

// For the tests of one program, which share one list.
inline void RegisterTypesOnce() {
    static const bool registered = (RegisterEngineTypes(Types::All()), RegisterFramework(Types::All()), true);
    (void)registered;
}
template<class T> void RegisterOnce(const char* name) {
    [[maybe_unused]] static const bool isRegistered = (Types::All().Add<T>(name), true);
}
