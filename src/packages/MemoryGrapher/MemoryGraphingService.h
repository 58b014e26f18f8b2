#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"
#include "packages/services/ServiceManager.h"

struct MemoryGraphingServiceOTASettings : GameSettingsDataModel {
    static constexpr auto key = "kvx.memory-graphing-settings-model.v1";
    bool intervalCaptureEnabled = false, eventCaptureEnabled = false;
    float captureIntervalSeconds = 5;

    void Describe(Fields& fields) override {
        fields("intervalCaptureEnabled", intervalCaptureEnabled);
        fields("eventCaptureEnabled", eventCaptureEnabled);
        fields("captureIntervalSeconds", captureIntervalSeconds);
    }
};

struct TrackedValue {
    float timeInSeconds = 0;  // since the start
    std::int64_t value = 0;
    std::string eventID;  // empty: taken because it was time

    void Describe(Fields& fields) {
        fields("timeInSeconds", timeInSeconds);
        fields("value", value);
        fields("eventID", eventID);
    }
};

// One figure, and all that was ever read of it.
struct Tracker {
    std::string description, unit;
    std::function<std::int64_t()> read;
    std::vector<TrackedValue> trackedValues;

    void Capture(float time, const std::string& eventID);  // without an event, only what differs from the last value
    void Describe(Fields& fields) {
        fields("trackedValues", trackedValues);
        fields("description", description);
    }
};

// Follows the game's memory, and what fills it, over the run.  Remote settings switch it on.
class MemoryGraphingService : public IService {
public:
    MemoryGraphingService();

    void OnRemoteSettingsUpdated(const MemoryGraphingServiceOTASettings& updated) { settings = updated; }
    void HandleUpdate(float elapsedSeconds) override;
    void CaptureEvent(const std::string& eventID);
    const std::vector<Tracker>& Trackers() const { return trackers; }

    static void SendTrackerLogsAsJson(const Tracker& tracker);
    void SendMemoryReport() const;

private:
    void Capture(const std::string& eventID);

    std::vector<Tracker> trackers;
    MemoryGraphingServiceOTASettings settings;
    float currentInterval = 0;
};
