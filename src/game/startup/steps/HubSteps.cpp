// The hub.  Each feature adds itself in a file of its own.
#include "game/level/LevelServices.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateMetaGameHandler) {
    LevelServices::Current().metaGame = Project().MetaGameHandler = &startup.Make<MetaGameHandler>();
}

STARTUP_STEP(AddPlayOnFeatureController) { Project().MetaGameHandler->Add(LevelServices::Current().playOns); }

STARTUP_TASK(InitFeatures) { return Project().MetaGameHandler->InitFeatures(); }

STARTUP_STEP(MetaGameHandlerPostInit) { Project().MetaGameHandler->PostInit(); }
