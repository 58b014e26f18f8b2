#include "EventUserProperties.h"

#include "QJEventServiceHelper.h"

using namespace QJEventServiceHelper;

Json EventUserProperties::GetUserProperties() const {
    Json properties = Json::object();
    for (const Ref<SharedEvent>& event : std::views::reverse(GetAvailableEvents(service)))
        Guard("the user properties of an event", [&] { event->AddUserProperties(properties); });
    return properties;
}

// Most count from their announcement until they are put away.
static bool IsRunning(const SharedEvent& event) {
    using enum GMCEventType;
    switch (event.EventType()) {
    case EndOfContentGMCEvent: return false;  // the league lists itself, as "VipLeague"
    case CollaborativeTeamEvent:
    case CollectShopEvent:
    case FirstTryCompletionEvent: return event.Category() == EventStateCategory::Active;
    case SideMapEvent:
    case CompetitiveRaceEvent: return !event.IsEventEnded();
    default: return true;
    }
}

std::vector<IUserPropertyProvider::RunningEvent> EventUserProperties::GetRunningEvents() const {
    std::vector<RunningEvent> running;
    for (const Ref<SharedEvent>& event : GetAvailableEvents(service))
        if (IsRunning(*event)) running.push_back({event->EventType(), event->AnalyticName()});
    return running;
}
