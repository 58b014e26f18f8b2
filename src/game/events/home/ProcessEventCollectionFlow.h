#pragma once
#include "EventsViewController.h"
#include "game/framework/Flow.h"

// What a level has collected for the events flies from the play button to their medallions, one event after another.
class ProcessEventCollectionFlow : public Flow {
public:
    ProcessEventCollectionFlow(const EventsViewController& events, Ref<SceneObject> spawnPoint)
        : events(events),
          spawnPoint(spawnPoint) {}
    std::string GetFlowName() const override { return "ProcessEventCollectionFlow"; }
    Routine Run() override;

private:
    Routine Collect(Ref<SharedEvent> event, Ref<EventMedallion> medallion) const;
    const EventsViewController& events;
    const Ref<SceneObject> spawnPoint;
};
