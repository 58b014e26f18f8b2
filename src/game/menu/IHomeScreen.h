#pragma once
#include "base/Base.h"

class IHomeScreen : public Tracked {
public:
    virtual bool IsBusyExcludingRecipeBook() const = 0;  // its tabs are
    virtual bool BootFlowCompleted() const = 0;
};
