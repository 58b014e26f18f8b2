// Stand-ins for features that are not built yet.  Each goes when its feature takes over the row.
#include "game/framework/popups/EscapeSystem.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateTutorialController) {
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
}
