#pragma once
#include "game/events/home/EventsViewController.h"
#include "game/framework/Flow.h"

// The stickers of the last level fly from the play button to the medallion of their shop.
class ProcessCollectShopCurrencyCollectionFlow : public Flow {
public:
    ProcessCollectShopCurrencyCollectionFlow(const EventsViewController& events, Ref<SceneObject> spawnPoint)
        : events(events),
          spawnPoint(spawnPoint) {}
    std::string GetFlowName() const override { return "ProcessCollectShopCurrencyCollectionFlow"; }
    Routine Run() override;

private:
    const EventsViewController& events;
    const Ref<SceneObject> spawnPoint;
};
