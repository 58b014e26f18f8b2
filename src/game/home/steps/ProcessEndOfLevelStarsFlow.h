#pragma once
#include "game/framework/Flow.h"
#include "game/menu/services/IHomeWidgets.h"

class LevelConfigurationDataProvider;

// Flies the stars of the last level to the recipe challenge's medallion, whose bar waits for them.
class ProcessEndOfLevelStarsFlow : public Flow {
public:
    ProcessEndOfLevelStarsFlow(const LevelConfigurationDataProvider& levels, Ref<IRecipeEventHUD> hud,
                               Ref<SceneObject> spawnPoint)
        : levels(levels),
          hud(hud),
          spawnPoint(spawnPoint) {}
    std::string GetFlowName() const override { return "ProcessEndOfLevelStarsFlow"; }
    Routine Run() override;

private:
    const LevelConfigurationDataProvider& levels;
    const Ref<IRecipeEventHUD> hud;
    const Ref<SceneObject> spawnPoint;
};
