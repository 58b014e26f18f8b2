#include "EventUserProperties.h"

#include "QJEventServiceHelper.h"

using namespace QJEventServiceHelper;

Json EventUserProperties::GetUserProperties() const {
    Json properties = Json::object();
    for (const Ref<SharedEvent>& event : std::views::reverse(GetAvailableEvents(service)))
        Guard("the user properties of an event", [&] { event->AddUserProperties(properties); });
    return properties;
}

std::vector<IUserPropertyProvider::RunningEvent> EventUserProperties::GetRunningEvents() const {
    std::vector<RunningEvent> running;
    for (const Ref<SharedEvent>& event : GetAvailableEvents(service))
        running.push_back({event->EventType(), event->AnalyticName()});
    return running;
}
