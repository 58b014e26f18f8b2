#pragma once
#include "game/settings/records/QJEventDefinition.h"

// One of the times at which an event of the settings takes place, in seconds since 1970.
struct EndOfContentCycle {
    std::int64_t start = 0, end = 0;

    static std::int64_t LengthOf(const QJEventDefinition& event);
    static EndOfContentCycle At(const QJEventDefinition& event, std::int64_t now);  // the running one, or else the next
    static const char* ComplaintAbout(const QJEventDefinition& event);              // null: it can take place
    bool Contains(std::int64_t time) const { return start <= time && time < end; }
};
