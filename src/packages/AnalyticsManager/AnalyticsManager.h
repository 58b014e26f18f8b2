#pragma once
#include "AnalyticsProvider.h"

// Hands what happens to the analytics services.  One that throws is logged, and costs neither the others nor the caller
// anything.
class AnalyticsManager : public Tracked {
public:
    // In this order they hear of everything.  A second one of a type takes the place of the first.
    void RegisterProvider(AnalyticsProviderType type, AnalyticsProvider& provider);

    void SendEvent(const AnalyticsEvent& event);
    Event<const AnalyticsEvent&> OnEventSent;  // after the last provider

    void SetUserProperties(const Json& properties) { Tell(&AnalyticsProvider::SetUserProperties, properties); }
    void TrackAdRevenue(const AdRevenue& revenue) { Tell(&AnalyticsProvider::TrackAdRevenue, revenue); }
    void PostConsentInitialise() { Tell(&AnalyticsProvider::PostConsentInitialise); }
    void SetUserIsChild() { Tell(&AnalyticsProvider::SetUserIsChild); }

private:
    template<class Method, class... Args> void Tell(Method method, const Args&... args) {
        for (const auto& [type, provider] : providers)
            Guard("an analytics provider", [&] { ((*provider).*method)(args...); });
    }
    std::vector<std::pair<AnalyticsProviderType, Ref<AnalyticsProvider>>> providers;
};
