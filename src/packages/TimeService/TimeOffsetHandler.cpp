/*
 * Keeps the testers' offsets in whole seconds and carries them over restarts through the store,
 * which gets zeros unless SaveOffsets is set.
 */
#include "TimeOffsetHandler.h"

void TimeOffsetHandler::Load(const TimeDataStore& store) {
    if (!store.SaveOffsets) return;
    UptimeDebugOffset = store.OffsetAtAppQuit;
    TimeMultiplierOffset = store.MultiplierOffsetAtAppQuit;
    TimeMultiplierFactor = store.MultiplierFactorAtAppQuit;
}

void TimeOffsetHandler::Clear() { UptimeDebugOffset = TimeMultiplierOffset = TimeMultiplierFactor = 0; }

void TimeOffsetHandler::Save(TimeDataStore& store) const {
    store.OffsetAtAppQuit = store.SaveOffsets ? UptimeDebugOffset.load() : 0;
    store.MultiplierOffsetAtAppQuit = store.SaveOffsets ? TimeMultiplierOffset.load() : 0;
    store.MultiplierFactorAtAppQuit = store.SaveOffsets ? TimeMultiplierFactor : 0;
}

// Collects fractions until they exceed a second: a factor of 10 over 0.25 s gives 2.5, so 2 are
// added and 0.5 waits. A factor of 0 drops the rest.
void TimeOffsetHandler::HandleUpdate(float elapsedSeconds) {
    float& partial = timeMultiplierPartialSecondStorage;
    partial = TimeMultiplierFactor ? partial + TimeMultiplierFactor * elapsedSeconds : 0;
    if (std::abs(partial) <= 1) return;
    float whole = std::floor(partial);
    TimeMultiplierOffset += (std::int64_t)whole;
    partial -= whole;
}
