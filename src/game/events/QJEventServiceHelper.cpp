/*
 * Answers the game's questions about events by filtering what the service lists by category.
 * GetEvents does the collecting and the other lists are built on it, so the order in which
 * categories are passed becomes the order of the answer. That order matters most for medallions,
 * where an earlier event can keep a later one from being shown.
 */
#include "QJEventServiceHelper.h"

#include "packages/EventService/LeaderboardModule.h"

using enum EventStateCategory;

QJEventServiceHelper::SharedEvents
QJEventServiceHelper::GetEvents(const EventService& service, std::initializer_list<EventStateCategory> categories) {
    SharedEvents events;
    // Events that are not a SharedEvent are left out. A category named twice would list its events
    // twice.
    for (EventStateCategory category : categories)
        for (const auto& event : service.GetEventsInStateCategory(category))
            if (auto shared = event.As<SharedEvent>()) events.push_back(shared);
    return events;
}

QJEventServiceHelper::SharedEvents QJEventServiceHelper::GetActiveEvents(const EventService& service) {
    return GetEvents(service, {Active});
}

QJEventServiceHelper::SharedEvents QJEventServiceHelper::GetAvailableEvents(const EventService& service) {
    return GetEvents(service, {Announcement, Active, Ending});
}

QJEventServiceHelper::SharedEvents
QJEventServiceHelper::GetVisibleEventsToShowAsMedallions(const EventService& service) {
    SharedEvents shown;
    std::set<GMCEventType> taken;
    // Ending events come first, so of an ending and an active event of one type the ending one
    // gets the medallion, unless the type allows several.
    for (const Ref<SharedEvent>& event : GetEvents(service, {Ending, Active, Announcement})) {
        const std::vector<GMCEventType> related = event->RelatedMedallionEventTypes();
        const bool isTaken = !event->MultipleEventInstancesAllowed() && taken.contains(event->EventType());
        const bool isRelated = std::ranges::any_of(related, [&](GMCEventType type) { return taken.contains(type); });
        // An event that is passed over here claims no place, so a hidden one does not keep out a
        // later event of its type.
        if (isTaken || isRelated || !event->HasMedallion() || !event->IsVisible()) continue;
        taken.insert(event->EventType());
        // Related types are claimed as well, so the exclusion works even if only one of the two
        // events names the other.
        taken.insert(related.begin(), related.end());
        shown.push_back(event);
    }
    return shown;
}

// Writes over a score already listed under the same id. An event with nothing collected leaves the
// map as it was.
void QJEventServiceHelper::UpdateLeaderboardScores(const EventService& service, std::map<std::string, int>& scores) {
    for (const Ref<SharedEvent>& event : GetActiveEvents(service))
        if (event->Leaderboard && !event->Leaderboard->PlayerScoreId().empty() && event->Collected() > 0)
            scores[event->Leaderboard->PlayerScoreId()] = event->Collected();
}
