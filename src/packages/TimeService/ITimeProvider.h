#pragma once
#include "base/Base.h"

class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;
    virtual DateTime UtcNow() = 0;
};
