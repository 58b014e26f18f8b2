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

// The attribution service, which learns which adverts bring players.  What happens before the questions about
// consent are answered is held back until then, and of a child it never hears.
class AppsFlyerAdapter : public AnalyticsProvider {
public:
    explicit AppsFlyerAdapter(IAppsFlyerPlatformProvider& platform) : platform(platform) {}

    void PostConsentInitialise() override;
    void SetUserIsChild() override;
    void SetUserProperties(const Json& properties) override { userProperties = properties; }
    void SendEvent(const AnalyticsEvent& event) override;  // each carries all that is known of the player
    void TrackAdRevenue(const AdRevenue& revenue) override;

    Event<const AnalyticsEvent&> OnHeldBackEventSent;  // after the consent, so long after AnalyticsManager::OnEventSent

private:
    void Tell(std::function<void()> message);

    enum class Consent { Unknown, Given, Child } consent = Consent::Unknown;
    std::vector<std::function<void()>> heldBack;
    IAppsFlyerPlatformProvider& platform;
    Json userProperties = Json::object();
};
