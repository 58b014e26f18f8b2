#pragma once
#include "DailyEventCeremony.h"
#include "DailyEventHUD.h"
#include "game/framework/Flow.h"

// Flies what the last level has brought for today's dish to its medallion.  Then a finished dish is served, and one
// that has reached another stage is shown.
class ProcessDailyEventCollectionFlow : public Flow {
public:
    ProcessDailyEventCollectionFlow(DailyEventController& event, DailyEventCeremony& ceremony, Ref<DailyEventHUD> hud,
                                    Ref<SceneObject> startPoint)
        : event(event),
          ceremony(ceremony),
          hud(hud),
          startPoint(startPoint) {}
    std::string GetFlowName() const override { return "ProcessDailyEventCollectionFlow"; }
    Routine Run() override;

private:
    DailyEventController& event;
    DailyEventCeremony& ceremony;
    const Ref<DailyEventHUD> hud;
    const Ref<SceneObject> startPoint;
};
