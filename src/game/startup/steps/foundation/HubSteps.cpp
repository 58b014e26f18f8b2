// The hub.  Each feature adds itself in a file of its own.
#include "game/level/LevelServices.h"
#include "game/progression/EventController.h"
#include "game/progression/GameModeController.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateMetaGameHandler) {
    LevelServices& level = LevelServices::Current();
    level.metaGame = Project().MetaGameHandler = &startup.Make<MetaGameHandler>();
    startup.Make<EventController::Surroundings>(
        EventController::Surroundings{.hub = *Project().MetaGameHandler,
                                      .player = *Project().Player,
                                      .remoteSettings = *Project().GlobalRemoteSettingsProvider,
                                      .isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); }});
}

STARTUP_STEP(AddGameModeController) {
    Project().MetaGameHandler->Add(startup.Make<GameModeController>(LevelServices::Current()));
}

STARTUP_STEP(AddPlayOnFeatureController) { Project().MetaGameHandler->Add(LevelServices::Current().playOns); }

STARTUP_TASK(InitFeatures) { return Project().MetaGameHandler->InitFeatures(); }

STARTUP_STEP(MetaGameHandlerPostInit) { Project().MetaGameHandler->PostInit(); }
