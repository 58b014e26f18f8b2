/*
 * Works out from a definition and a time which cycle counts, in whole seconds.
 */
#include "EndOfContentCycle.h"

std::int64_t EndOfContentCycle::LengthOf(const QJEventDefinition& event) {
    return event.duration != 0 ? event.duration : std::int64_t(event.end) - event.start;
}

EndOfContentCycle EndOfContentCycle::At(const QJEventDefinition& event, std::int64_t now) {
    const std::int64_t length = LengthOf(event), distance = event.repeatTime;
    if (event.repeatCount == 0) return {event.start, event.start + length};
    std::int64_t start = event.cycleStart;
    // Rounds up to the first cycle not yet over: with length 60, distance 100 and start 0, time 70
    // gives 100 to 160.
    if (start + length < now) start += (now - start - length + distance - 1) / distance * distance;
    // Where cycles touch or overlap, the one that began last wins.
    if (start + distance <= now) start += (now - start) / distance * distance;
    return {start, start + length};
}

const char* EndOfContentCycle::ComplaintAbout(const QJEventDefinition& event) {
    if (LengthOf(event) <= 0) return "its cycles have no length";
    if (event.repeatCount != 0 && event.repeatTime <= 0) return "it repeats without a distance between its cycles";
    return nullptr;
}
