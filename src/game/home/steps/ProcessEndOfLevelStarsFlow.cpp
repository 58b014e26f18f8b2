#include "ProcessEndOfLevelStarsFlow.h"

#include "game/level/LevelConfigurationDataProvider.h"
#include "game/menu/steps/StepWaits.h"

Routine ProcessEndOfLevelStarsFlow::Run() {
    if (const int stars = levels.LastPlayedLevelNumStarsWon; hud && hud->ShowsWonStars() && stars > 0)
        co_await FlyUntil(Landing::Last,
                          {.type = "Star", .start = spawnPoint, .end = hud->VfxTarget(), .vfxQuantity = stars});
    if (hud) hud->AllowUpdatingBar();
}
