// The hub.  Each feature adds itself in a file of its own.
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/progression/EventController.h"
#include "game/progression/GameModeController.h"
#include "game/startup/routine/Startup.h"

// Makes the hub and the surroundings that event controllers share, adds the game modes and the
// play-ons, and then has the hub initialise its features. The steps after the first fetch the hub
// from the start-up, so it must be made before them.
STARTUP_STEP(CreateMetaGameHandler) {
    LevelServices& level = LevelServices::Current();
    level.metaGame = &startup.Make<MetaGameHandler>();
    // The player and the remote settings are dereferenced here and must exist by now. Whether a
    // mini game is being played changes later, so that is passed as a function.
    startup.Make<EventController::Surroundings>(
        EventController::Surroundings{.hub = *level.metaGame,
                                      .player = *Project().Player,
                                      .remoteSettings = *Project().GlobalRemoteSettingsProvider,
                                      .isPlayingMiniGame = [&level] { return level.IsPlayingMiniGame(); }});
}

STARTUP_STEP(AddGameModeController) {
    startup.Get<MetaGameHandler>().Add(startup.Make<GameModeController>(LevelServices::Current()));
}

STARTUP_STEP(AddPlayOnFeatureController) { startup.Get<MetaGameHandler>().Add(LevelServices::Current().playOns); }

STARTUP_TASK(InitFeatures) { return startup.Get<MetaGameHandler>().InitFeatures(); }

STARTUP_STEP(MetaGameHandlerPostInit) { startup.Get<MetaGameHandler>().PostInit(); }
