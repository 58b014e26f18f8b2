#pragma once
#include "packages/Datastores/DataStoreManager.h"

ENUM(TimeType, None, Local, Remote);  // never synchronised; with the device's clock; with the server

// The moment from which the clock counts, kept for the next start.
struct TimeDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Core.TimeService.TimeDataStore";
    static constexpr std::int64_t never = std::numeric_limits<std::int64_t>::min();

    ::TimeType TimeType = ::TimeType::None;
    DateTime TimeAtLastSync;
    std::int64_t UptimeAtLastSync = never, UptimeAtSessionEnd = never;  // seconds, without the testers' offsets
    std::string BootId;
    std::int64_t Correction = 0;  // by which the clock was wrong, until somebody takes it up
    std::int64_t WentBack = 0;    // by so many seconds at restarts since the server was last heard; never above 0
    std::int64_t OffsetAtAppQuit = 0, MultiplierOffsetAtAppQuit = 0;
    int MultiplierFactorAtAppQuit = 0;
    bool SaveOffsets = false;

    void Describe(Fields& fields) override {
        fields("TimeType", TimeType);
        fields("TimeAtLastSync", TimeAtLastSync);
        fields("UptimeAtLastSync", UptimeAtLastSync);
        fields("UptimeAtSessionEnd", UptimeAtSessionEnd);
        fields("BootId", BootId);
        fields("Correction", Correction);
        fields("WentBack", WentBack);
        fields("OffsetAtAppQuit", OffsetAtAppQuit);
        fields("MultiplierOffsetAtAppQuit", MultiplierOffsetAtAppQuit);
        fields("MultiplierFactorAtAppQuit", MultiplierFactorAtAppQuit);
        fields("SaveOffsets", SaveOffsets);
    }
};
