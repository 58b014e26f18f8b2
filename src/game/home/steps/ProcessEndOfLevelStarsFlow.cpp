/*
 * Starts the flight without waiting for it; the bar is released by the last star, or at once when
 * none fly.
 */
#include "ProcessEndOfLevelStarsFlow.h"

#include "game/level/LevelConfigurationDataProvider.h"
#include "game/menu/steps/StepWaits.h"

Routine ProcessEndOfLevelStarsFlow::Run() {
    // Captures its own Ref, since the flight may outlast this flow.
    auto fillBar = [hud = hud] {
        if (hud) hud->AllowUpdatingBar();
    };
    if (const int stars = levels.LastPlayedLevelNumStarsWon; hud && hud->ShowsWonStars() && stars > 0)
        FlyMeanwhile({.type = "Star",
                      .start = spawnPoint,
                      .end = hud->VfxTarget(),
                      .vfxQuantity = stars,
                      .OnLastComplete = fillBar});
    else
        fillBar();
    co_return;
}
