#pragma once
#include "base/Base.h"

// The home page, as the top menu's counters see it.
class IHomeScreen {
public:
    virtual ~IHomeScreen() = default;
    virtual bool IsBusyExcludingRecipeBook() const = 0;  // whether its tab menu is busy
    virtual bool BootFlowCompleted() const = 0;
};
