#pragma once
#include "AnalyticsProvider.h"

// What the service may find out about the device by itself.
ENUM(AmplitudeTracking, Nothing, OfChild, Everything);

struct AmplitudeConfig {  // data/VantrelPlugins/AmplitudeConfig.json
    std::uint64_t mostBytes = 0;
    void Describe(Fields& fields) { fields("mostBytes", mostBytes).Required(); }
};

// What the game uses of the service's library.
class IAmplitudePlatformProvider {
public:
    virtual ~IAmplitudePlatformProvider() = default;
    virtual std::string Id() const = 0;  // of this device, and only for analytics
    virtual void SetUserId(const std::string& playerId) = 0;
    virtual void SendEvent(const AnalyticsEvent& event) = 0;
    virtual void SetUserProperties(const Json& properties) = 0;
    virtual void SetTrackingOptions(const std::map<std::string, bool>& disabled) = 0;  // "disableCity", ...
};

// The service with the whole story of each player.  Until it is told more, it tracks nothing of the device.
class AmplitudeAdapter : public AnalyticsProvider {
public:
    explicit AmplitudeAdapter(IAmplitudePlatformProvider& platform);

    std::string Id() const { return platform.Id(); }
    void SetUserId(const std::string& playerId) { platform.SetUserId(playerId); }
    void SetTrackingOptions(AmplitudeTracking tracking);

    void SendEvent(const AnalyticsEvent& event) override { platform.SendEvent(event); }
    void SetUserProperties(const Json& properties) override { platform.SetUserProperties(properties); }

private:
    IAmplitudePlatformProvider& platform;
};
