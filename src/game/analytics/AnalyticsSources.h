#pragma once
#include "base/Base.h"

class PerformanceTrackerService;
class SessionTracker;

// What senders may ask on top of their signal.  The start-up fills the slots; each may be empty.
struct AnalyticsSources {
    Ref<SessionTracker> sessions;
    Ref<PerformanceTrackerService> performance;
    // How the player came into the game: "notif_context" and "notif_type", and what a push notification adds.
    std::function<Json()> startNotification = [] { return Json{{"notif_context", ""}, {"notif_type", ""}}; };
};
