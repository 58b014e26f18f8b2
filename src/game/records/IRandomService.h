/*
 * Lets callers draw random integers without knowing their source.
 */
#pragma once
#include "base/Base.h"

class IRandomService {
public:
    virtual ~IRandomService() = default;
    virtual int Range(int minInclusive, int maxExclusive) = 0;
};
