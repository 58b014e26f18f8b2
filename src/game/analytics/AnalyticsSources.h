#pragma once
#include "base/Base.h"

class SessionTracker;

// How smoothly the game runs.
class IPerformanceTracker : public Tracked {
public:
    struct FrameRates {
        float mean = 0, p1 = 0, p5 = 0, p50 = 0;  // the last three are percentiles
    };
    virtual FrameRates OfSession() const = 0;
    virtual FrameRates OfGamePlay() const = 0;
    virtual double LoadTime() const = 0;  // of the game, in seconds
};

// What senders may ask on top of their signal.  The start-up fills the slots; each may be empty.
struct AnalyticsSources {
    Ref<SessionTracker> sessions;
    Ref<IPerformanceTracker> performance;  // nobody measures yet
    // How the player came into the game: "notif_context" and "notif_type", and what a push notification adds.
    std::function<Json()> startNotification = [] { return Json{{"notif_context", ""}, {"notif_type", ""}}; };
};
