#pragma once
// Tames sounds that come in bursts, as when many cubes land at once: what is asked for during a frame is counted, and
// settled once at its end.

struct AudioTriggerBatchConfig {  // bounds below 0 are none; with neither it never applies
    int minQuantity = -1, maxQuantity = -1;
    std::string replacingEventName;  // played once, instead of all of them
    void Describe(Fields& fields);
};

struct AudioTriggerConfiguration {
    bool allowEvent = true;  // else it is never heard
    bool catchEvent = true;  // else it is played at once
    float staggerTime = -1;  // seconds between its plays; 0 or less: all at once
    int staggerMaxPerFrame = 1;
    float maxTotalStaggerTime = 1;  // what is still owed then is dropped; below 0: never
    std::vector<AudioTriggerBatchConfig> batchConfigs;
    void Describe(Fields& fields);
};

class AudioEventTriggerManager {
public:
    using Play = std::function<void(const std::string& event)>;
    explicit AudioEventTriggerManager(Play play) : play(std::move(play)) {}

    void PlaySound(const std::string& event, const AudioTriggerConfiguration& config);
    void Settle(double now);  // seconds of game time

private:
    struct CaughtEventInfo {
        std::string name;
        const AudioTriggerConfiguration* config;
        int numCaught = 0;  // still owed
        std::optional<double> firstTriggered, lastTriggered;
    };
    bool PlayBatch(const CaughtEventInfo& caught);
    void PlayOwed(CaughtEventInfo& caught, double now);

    Play play;
    std::vector<CaughtEventInfo> newCaughtEvents, caughtEvents;  // of this frame, and of those before
};
