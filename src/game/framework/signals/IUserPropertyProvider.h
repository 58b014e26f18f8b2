#pragma once
#include "base/Base.h"

enum class GMCEventType;

// What one room knows of the player, for analytics.  It is asked before every event, also during the start-up and while
// the player changes, so it answers quickly and from what is there.  Of two answers to one name the later counts.
class IUserPropertyProvider : public Tracked {
public:
    virtual Json GetUserProperties() const = 0;  // texts, numbers, switches and lists by name

    struct RunningEvent {
        GMCEventType type;
        std::string analyticName;
    };
    virtual std::vector<RunningEvent> GetRunningEvents() const { return {}; }  // analytics list those of all rooms
};

inline std::string TimestampForAnalytics(DateTime time) {  // "2026/03/01 12:00:00"
    std::string text = Replaced(time.ToText().substr(0, std::size("2026-03-01T12:00:00") - 1), "-", "/");
    return Replaced(text, "T", " ");
}
