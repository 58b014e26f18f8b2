#pragma once
#include "game/framework/Flow.h"
#include "game/menu/services/IHomeWidgets.h"

// Flies the trophies of a league stage to the league's medallion.
class ProcessEndOfContentTrophyFlow : public Flow {
public:
    ProcessEndOfContentTrophyFlow(Ref<IVIPLeagueHUD> hud, Ref<SceneObject> startPoint)
        : hud(hud),
          startPoint(startPoint) {}
    std::string GetFlowName() const override { return "ProcessEndOfContentTrophyFlow"; }
    Routine Run() override;

private:
    const Ref<IVIPLeagueHUD> hud;
    const Ref<SceneObject> startPoint;
};
