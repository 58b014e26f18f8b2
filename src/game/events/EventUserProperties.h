#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"
#include "packages/EventService/EventService.h"

// What analytics know of a player's events.
class EventUserProperties : public IUserPropertyProvider {
public:
    explicit EventUserProperties(const EventService& service) : service(service) {}
    Json GetUserProperties() const override;
    std::vector<RunningEvent> GetRunningEvents() const override;

private:
    const EventService& service;
};
