/*
 * Passes events on to Firebase Analytics, which gets fractions as numbers and all other values as
 * texts.
 */
#include "GoogleAnalyticsAdapter.h"

#include "PropertyText.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Analytics.GoogleAnalyticsAdapter");

void GoogleAnalyticsAdapter::SendEvent(const AnalyticsEvent& event) {
    if (!firebase.Initialised())
        return debug.Warn("[GoogleAnalytics] Impossible to send the event, Firebase Service is not initialised!");
    Json parameters = Json::object();
    // So 0.5 stays a number, while 3 becomes "3" and true becomes "True".
    for (const auto& [key, value] : event.EventProperties.items())
        parameters[key] = value.is_number_float() ? value : Json(PropertyText(value));
    analytics.LogEvent(event.Name, parameters);
}
