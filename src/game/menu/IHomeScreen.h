#pragma once
#include "base/Base.h"

class IHomeScreen : public Tracked {
public:
    virtual bool IsBusyExcludingRecipeBook() const = 0;  // whether its tab menu is busy
    virtual bool BootFlowCompleted() const = 0;
};
