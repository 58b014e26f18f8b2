// Stand-ins for features that are not built yet.  Each goes when its feature takes over the row.
#include "game/framework/popups/EscapeSystem.h"
#include "game/level/PlayerInMemory.h"
#include "game/startup/routine/Startup.h"

// A player whose progress, coins and lives last until the game is closed.
STARTUP_STEP(CreatePlayerStateController) {
    auto& player = startup.Make<PlayerInMemory>();
    LevelServices& services = LevelServices::Current();
    services.inventory = &player.inventory;
    services.lives = Project().PlayerLivesController = &player.lives;
    services.progress = &player.progress;
    services.metaGame = &player.rewards;
}

STARTUP_STEP(CreateTutorialController) {
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
}
