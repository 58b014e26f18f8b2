#pragma once
#include "base/Base.h"

class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;
    virtual DateTime UtcNow() = 0;
    virtual DateTime UtcNowWithoutOffsets() { return UtcNow(); }  // whatever testers have added to it
};
