/*
 * Implements IRandomService by passing the bounds unchanged to a generator that the instance
 * holds.
 */
#pragma once
#include "IRandomService.h"
#include "base/RandomNumberProvider.h"

class KavonRandomService : public IRandomService {
public:
    int Range(int minInclusive, int maxExclusive) override { return numbers.Next(minInclusive, maxExclusive); }

private:
    RandomNumberProvider numbers;
};
