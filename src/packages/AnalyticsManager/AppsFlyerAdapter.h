#pragma once
#include "AnalyticsProvider.h"

// What the game uses of the service's library.
class IAppsFlyerPlatformProvider {
public:
    virtual ~IAppsFlyerPlatformProvider() = default;
    using Texts = std::map<std::string, std::string>;
    virtual void SendEvent(const std::string& name, const Texts& properties,
                           const std::optional<IAPDetails>& purchase) = 0;
    virtual void TrackAdRevenue(const AdRevenue& revenue) = 0;
};

// The attribution service, which learns which adverts bring players.  It hears of nobody before the questions about
// consent are answered, and never of a child.
class AppsFlyerAdapter : public AnalyticsProvider {
public:
    explicit AppsFlyerAdapter(IAppsFlyerPlatformProvider& platform) : platform(platform) {}

    void PostConsentInitialise() override { isStarted = true; }
    void SetUserIsChild() override { isStarted = false; }
    void SetUserProperties(const Json& properties) override { userProperties = properties; }
    void SendEvent(const AnalyticsEvent& event) override;  // each carries all that is known of the player
    void TrackAdRevenue(const AdRevenue& revenue) override {
        if (isStarted) platform.TrackAdRevenue(revenue);
    }

private:
    IAppsFlyerPlatformProvider& platform;
    Json userProperties = Json::object();
    bool isStarted = false;
};
