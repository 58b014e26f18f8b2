#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"
#include "packages/EventService/EventService.h"

// What analytics know of a player's events.
class EventUserProperties : public IUserPropertyProvider {
public:
    explicit EventUserProperties(const EventService& service) : service(service) {}
    Json GetUserProperties() const override;
    std::vector<RunningEvent> GetRunningEvents() const override;

    // For types of which several events can run.  Each property is then a table by event, which analytics take as the
    // text of its JSON; "<prefix>active" lists the events.
    static void AddToTables(Json& properties, const std::string& prefix, const std::string& event, const Json& values);

private:
    const EventService& service;
};
