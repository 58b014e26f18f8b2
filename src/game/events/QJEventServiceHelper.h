#pragma once
#include "SharedEvent.h"

// The game's questions about the events that `EventService` runs; `QJEventService` is the league after the last level.
// Each answer is a list of its own.
namespace QJEventServiceHelper {
using SharedEvents = std::vector<Ref<SharedEvent>>;

SharedEvents GetEvents(const EventService& service, std::initializer_list<EventStateCategory> categories);
SharedEvents GetActiveEvents(const EventService& service);
SharedEvents GetAvailableEvents(const EventService& service);  // announced, active and ending, in this order
// One for each type: an ending event before an active one, and that before an announced one.
SharedEvents GetVisibleEventsToShowAsMedallions(const EventService& service);

// Adds to the player's scores those by which the boards of active events rank him.
void UpdateLeaderboardScores(const EventService& service, std::map<std::string, int>& scores);

template<class T> std::vector<Ref<T>> Of(const SharedEvents& events) {
    std::vector<Ref<T>> found;
    for (const auto& event : events)
        if (Ref<T> typed = event.As<T>()) found.push_back(typed);
    return found;
}
}
