#pragma once
#include "game/framework/Flow.h"
#include "game/progression/recipechallenge/RecipeEventHUD.h"

class LevelConfigurationDataProvider;

// Flies the stars of the last level to the recipe challenge's medallion, whose bar waits for them.
class ProcessEndOfLevelStarsFlow : public Flow {
public:
    ProcessEndOfLevelStarsFlow(const LevelConfigurationDataProvider& levels, Ref<RecipeEventHUD> hud,
                               Ref<SceneObject> spawnPoint)
        : levels(levels),
          hud(hud),
          spawnPoint(spawnPoint) {}
    std::string GetFlowName() const override { return "ProcessEndOfLevelStarsFlow"; }
    Routine Run() override;

private:
    const LevelConfigurationDataProvider& levels;
    const Ref<RecipeEventHUD> hud;
    const Ref<SceneObject> spawnPoint;
};
