#pragma once
#include "base/Base.h"

// Named moments of the game, which tutorials wait for.  Each signal that features fire is one, by its name.
class EventNotifier : public Tracked {
public:
    Event<std::string> OnEventFiredEvent;
    void NotifyListeners(const std::string& eventID) { OnEventFiredEvent.Raise(eventID); }
};
