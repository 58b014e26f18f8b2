#pragma once
#include "game/events/endofcontent/VIPLeagueHUD.h"
#include "game/framework/Flow.h"

// Flies the trophies of a league stage to the league's medallion.
class ProcessEndOfContentTrophyFlow : public Flow {
public:
    ProcessEndOfContentTrophyFlow(Ref<VIPLeagueHUD> hud, Ref<SceneObject> startPoint)
        : hud(hud),
          startPoint(startPoint) {}
    std::string GetFlowName() const override { return "ProcessEndOfContentTrophyFlow"; }
    Routine Run() override;

private:
    const Ref<VIPLeagueHUD> hud;
    const Ref<SceneObject> startPoint;
};
