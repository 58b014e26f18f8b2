#pragma once
#include "EventMedallion.h"
#include "game/menu/services/IHomeListener.h"
#include "packages/EventService/EventService.h"

// Drives the events while the main menu runs: here alone they advance.  It makes and removes their medallions.
class EventsViewController : public Tracked, public IHomeListener {
public:
    explicit EventsViewController(EventService& service) : service(service) {}
    void UpdateInMenu() override;
    void OnHomeIdle() override;  // opens the popup of one event
    void OnMenuDestroyed() override;

    struct Shown {
        Ref<SharedEvent> event;
        Ref<EventMedallion> medallion;  // stays empty when it could not be made
    };
    const std::vector<Shown>& ShownEvents() const { return shown; }

private:
    void UpdateMedallions();
    Ref<EventMedallion> MakeMedallion(SharedEvent& event) const;
    bool IsUpToDate(const SharedEvent& event);
    EventService& service;
    std::vector<Shown> shown;
    std::map<std::string, double> outdated;  // events whose newest content is on its way, by id: since when
};
