#pragma once
#include "AnalyticsProvider.h"
#include "packages/PluginManager/FirebaseService.h"

// What the game uses of the service's library.
class IFirebaseAnalytics {
public:
    virtual ~IFirebaseAnalytics() = default;
    virtual void LogEvent(const std::string& name, const Json& parameters) = 0;  // fractions and texts
};

// The service that hears of milestones.  What comes before Firebase is ready is lost.
class GoogleAnalyticsAdapter : public AnalyticsProvider {
public:
    GoogleAnalyticsAdapter(const FirebaseService& firebase, IFirebaseAnalytics& analytics)
        : firebase(firebase),
          analytics(analytics) {}
    void SendEvent(const AnalyticsEvent& event) override;

private:
    const FirebaseService& firebase;
    IFirebaseAnalytics& analytics;
};
