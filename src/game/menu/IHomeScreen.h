#pragma once
#include "base/Base.h"

// The home page, as the top menu's counters see it.
class IHomeScreen {
public:
    virtual ~IHomeScreen() = default;
    virtual bool TakesFreePresses() const = 0;  // of counters and the back key, which no lesson points at
    virtual bool BootFlowCompleted() const = 0;
};
