#pragma once
#include "base/Base.h"

ENUM(AnalyticsProviderType, Amplitude, GoogleAnalytics, AppsFlyer);

// What was paid, for an event about a purchase.
struct IAPDetails {
    std::string ProductId;
    int Quantity = 1;
    double Price = 0;
    std::string Currency, Receipt, ReceiptSignature, TransactionId, RevenueType;
};

// Something that has happened, and which providers may hear of it.
struct AnalyticsEvent {
    std::string Name;
    Json EventProperties = Json::object();
    std::vector<AnalyticsProviderType> Receivers;
    std::optional<IAPDetails> IapDetails = {};
};

struct AdRevenue {
    double price = 0;
    std::string currencyCode, networkId, unitId, placementId;
};

// An analytics service, as the game sees it.  Most do not care for everything.
class AnalyticsProvider : public Tracked {
public:
    virtual void SendEvent(const AnalyticsEvent& event) = 0;
    virtual void SetUserProperties(const Json&) {}  // comes before each event
    virtual void TrackAdRevenue(const AdRevenue&) {}

    // One of these two is called once the player has answered the questions about consent.
    virtual void PostConsentInitialise() {}
    virtual void SetUserIsChild() {}
};
