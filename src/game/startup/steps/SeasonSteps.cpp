// The seasons' dressing of home and launcher.
#include "game/menu/seasons/SeasonManager.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateSeasonManager) {
    Project().SeasonManager = &startup.Make<SeasonManager>(Engine::Current().resources);
}

STARTUP_STEP(InitSeasonManager) {
    Project().SeasonManager->CompleteInitialisation(*Project().GlobalRemoteSettingsProvider);
}
