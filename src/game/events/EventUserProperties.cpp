/*
 * Tells analytics which events a player has and how he stands in them. ToldEvents chooses the
 * events: it groups the available ones by type, logs unexpected duplicates and cuts a group to one
 * where the type has a single set of names. Both the properties and the list of running events
 * come from that choice, so they agree on what is told. AddToTables is for types that tell of
 * several events at once.
 */
#include "EventUserProperties.h"

#include "QJEventServiceHelper.h"

using QJEventServiceHelper::SharedEvents;

// Most count from their announcement until they are put away.
static bool IsRunning(const SharedEvent& event) {
    using enum GMCEventType;
    switch (event.EventType()) {
    case EndOfContentGMCEvent: return false;  // the league lists itself, as "VipLeague"
    case CollaborativeTeamEvent:
    case CollectShopEvent:
    // These three drop out while they are announced or ending, unlike the default below.
    case FirstTryCompletionEvent: return event.Category() == EventStateCategory::Active;
    case SideMapEvent:
    case CompetitiveRaceEvent: return !event.IsEventEnded();
    default: return true;
    }
}

static bool AreSeveralExpected(GMCEventType type) {
    using enum GMCEventType;
    // This only spares the type the error in the log. A collaborative event may have company and
    // still have just its first event told, as AreAllTold leaves it out.
    return type == CollaborativeTeamEvent || type == GiveawayProgressionEvent || type == RewardTrackEvent
           || type == HotStreakEvent;
}

// Others have one set of names, which the first event fills.  Of several maps or hot streaks the last one's values
// stay.
static bool AreAllTold(GMCEventType type) {
    using enum GMCEventType;
    return type == GiveawayProgressionEvent || type == RewardTrackEvent || type == HotStreakEvent
           || type == SideMapEvent;
}

static void LogDuplicates(GMCEventType type, const SharedEvents& events) {
    std::string text = fmt::format("Multiple Event Error: {} events found of type {}", events.size(), type);
    for (int number = 1; const Ref<SharedEvent>& event : events)
        text += fmt::format("\n\n{}:\nEvent ID: {}\nState: {}\nStart Time: {}", number++, event->Id(),
                            event->CurrentState().Id, event->StartTime.ToText());
    // The text holds the ids and states, so a changed set of duplicates makes a new message.
    LogOnce(LogLevel::Error, text);
}

static SharedEvents ToldEvents(const EventService& service) {
    // The map puts the types in the order of the enum, and within a type the events keep the order
    // announced, active, ending.
    std::map<GMCEventType, SharedEvents> running;
    for (const Ref<SharedEvent>& event : QJEventServiceHelper::GetAvailableEvents(service))
        if (IsRunning(*event)) running[event->EventType()].push_back(event);
    SharedEvents told;
    for (auto& [type, events] : running) {
        if (events.size() > 1 && !AreSeveralExpected(type)) LogDuplicates(type, events);
        // A group exists only once an event was put in it, so this shortens the list and never
        // pads it with an empty reference.
        if (!AreAllTold(type)) events.resize(1);
        std::ranges::move(events, std::back_inserter(told));
    }
    return told;
}

Json EventUserProperties::GetUserProperties() const {
    Json properties = Json::object();
    for (const Ref<SharedEvent>& event : ToldEvents(service))
        Guard("the user properties of an event", [&] { event->AddUserProperties(properties); });
    return properties;
}

std::vector<IUserPropertyProvider::RunningEvent> EventUserProperties::GetRunningEvents() const {
    std::vector<RunningEvent> running;
    for (const Ref<SharedEvent>& event : ToldEvents(service))
        running.push_back({event->EventType(), event->AnalyticName()});
    return running;
}

void EventUserProperties::AddToTables(Json& properties, const std::string& prefix, const std::string& event,
                                      const Json& values) {
    // With the prefix "track_", event A at level 3 and then B at 5 give "track_active" the list A,
    // B and "track_level" the text {"A":3,"B":5}. A missing member begins as null, which push_back
    // turns into a list.
    properties[prefix + "active"].push_back(event);
    for (const auto& [name, value] : values.items()) {
        Json& text = properties[prefix + name];
        // The table is kept as text between calls, so it is parsed, extended and printed again for
        // each value. Telling the same event twice replaces its value here, but lists it twice
        // above.
        Json table = text.is_string() ? ParseJson(text.get<std::string>()) : Json::object();
        table[event] = value;
        text = PrintJson(table);
    }
}
