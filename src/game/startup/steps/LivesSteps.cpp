// The player's lives, and the inbox of gifts.
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/framework/application/UpdateController.h"
#include "game/level/LevelServices.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreatePlayerLivesController) {
    auto& lives = startup.Make<PlayerLivesController>(*Project().UpdateController, *Project().Player,
                                                      *Project().GlobalRemoteSettingsProvider);
    // Levels and the rest of the project share this one controller, so a life lost in a level
    // shows everywhere.
    LevelServices::Current().lives = Project().PlayerLivesController = &lives;
}

STARTUP_STEP(InitPlayerLivesController) { Project().PlayerLivesController->Initialise(); }

// Must follow CreatePlayerLivesController, because the lives are dereferenced here.
STARTUP_STEP(CreateGiftController) {
    auto& gifts = startup.Make<GiftController>(*Project().Player, *Project().PlayerLivesController);
    LevelServices::Current().gifts = Project().GiftController = &gifts;
}

// Passes on the task of redeeming, so the step lasts until the gifts are dealt with.
// CreateGiftController must come before it.
STARTUP_TASK(GiftInboxInitialiser) { return Project().GiftController->RedeemGifts(); }
