#pragma once
#include "SharedEvent.h"

// What a link to an event comes to.  Whoever follows links shows a notice for all but the first.
struct EventLinkAnswer {
    enum Kind { Opened, IsInLevel, LevelTooLow, StartsSoon, Inactive } kind;
    Ref<SharedEvent> event = {};  // empty when there is none of that type
    int level = 0;                // that the player has yet to reach
    std::string Banner() const;   // the picture of the event for such a notice; empty without one
};
EventLinkAnswer FollowEventLink(const EventService& service, GMCEventType type, bool isInLevel, int playerLevel);
