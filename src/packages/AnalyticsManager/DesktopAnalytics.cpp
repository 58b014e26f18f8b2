/*
 * Gathers the names of the services that get an event, then writes one line for it. The service
 * calls for an event must come before its OnEventSent, which takes the list and leaves it empty
 * for the next one. Ad revenue goes to a line of its own at once.
 */
#include "DesktopAnalytics.h"

void DesktopAnalytics::SetTrackingOptions(const std::map<std::string, bool>& disabled) {
    device = Json::object();
    // A fact without a switch in the map makes at() throw, so the names in surroundings.facts must
    // match those that the adapter tracks.
    for (const auto& [name, value] : surroundings.facts)
        if (!disabled.at("disable" + name)) device[name] = value;
}

Json DesktopAnalytics::NewLine(const std::string& event) const {
    Json line = {{"event", event}, {"time", DateTime::UtcNow().ToText()}, {"device_id", Id()}};
    if (!userId.empty()) line["user_id"] = userId;
    return line;
}

// The receipt of a purchase stays out of the file: who has it could use it again.
static Json PurchaseOf(const IAPDetails& details) {
    return {{"product", details.ProductId},
            {"quantity", details.Quantity},
            {"price", details.Price},
            {"currency", details.Currency},
            {"transaction", details.TransactionId}};
}

void DesktopAnalytics::OnEventSent(const AnalyticsEvent& event) {
    // An event that no service got leaves no line.
    if (receivers.empty()) return;
    Json line = NewLine(event.Name);
    line["providers"] = std::exchange(receivers, {});
    line["properties"] = event.EventProperties;
    if (event.IapDetails) line["purchase"] = PurchaseOf(*event.IapDetails);
    line["player"] = userProperties;
    line["device"] = device;
    Add(std::move(line));
}

void DesktopAnalytics::TrackAdRevenue(const AdRevenue& revenue) {
    Json line = NewLine("ad_revenue");
    line["providers"] = {"AppsFlyer"};
    line["properties"] = {{"price", revenue.price},
                          {"currency", revenue.currencyCode},
                          {"network", revenue.networkId},
                          {"ad_unit", revenue.unitId},
                          {"placement", revenue.placementId}};
    Add(std::move(line));
}
