#pragma once
#include "TimeDataStore.h"

#include <atomic>

// Lets testers put the clock forward and back, and make it run faster.
struct TimeOffsetHandler {
    std::atomic<std::int64_t> UptimeDebugOffset = 0;     // seconds
    std::atomic<std::int64_t> TimeMultiplierOffset = 0;  // what the factor has added up to
    int TimeMultiplierFactor = 0;                        // seconds that each second brings on top
    std::int64_t Offsets() const { return UptimeDebugOffset + TimeMultiplierOffset; }

    void HandleUpdate(float elapsedSeconds);
    void Load(const TimeDataStore& store);  // only when its SaveOffsets is set
    void Clear();                           // the store keeps what it has
    void Save(TimeDataStore& store) const;

private:
    float timeMultiplierPartialSecondStorage = 0;
};
