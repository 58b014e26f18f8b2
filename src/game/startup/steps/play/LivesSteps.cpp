// The player's lives, and the inbox of gifts.
#include "game/economy/lives/ExtraLifeAd.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/LivesInboxPopup.h"
#include "game/economy/lives/LivesPopup.h"
#include "game/economy/lives/LivesServices.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/application/UpdateController.h"
#include "game/level/LevelServices.h"
#include "game/save/PlayerStateController.h"
#include "game/startup/routine/Startup.h"

// Makes the player's lives, the services around them and the inbox of gifts. The steps can't run
// in the order in which they stand: InitPlayerLivesController needs the reward payouts, those are
// built with the gift controller, and that one is built with the lives controller. So
// CreateGiftController has to come before InitPlayerLivesController.
STARTUP_STEP(CreatePlayerLivesController) {
    auto& lives = startup.Make<PlayerLivesController>(*Project().UpdateController, *Project().Player,
                                                      startup.Get<PlayerStateController>(),
                                                      *Project().GlobalRemoteSettingsProvider);
    LevelServices::Current().lives = &lives;
    lives.createLivesPopup = LivesPopup::Create;

    auto& services = startup.Make<LivesServices>();
    // Both functions look up the level when they are called, so they follow the player's progress
    // after startup.
    services.levelIndex = [] { return LevelServices::Current().levels.LevelIndex(); };
    services.levelDifficulty = [] { return LevelServices::Current().levels.GetLevelSelectionUI(); };
    Project().LivesServices = &services;
}

STARTUP_STEP(InitPlayerLivesController) {
    startup.Get<PlayerLivesController>().Initialise();
    // This needs LivesServices from the first step, and payouts is dereferenced here, so it has to
    // be set by then.
    Project().LivesServices->extraLifeAd = &startup.Make<ExtraLifeAd>(
        LevelServices::Current(), startup.Get<RewardManager>(), *RewardServices::Current().payouts);
}

STARTUP_STEP(CreateGiftController) {
    auto& gifts = startup.Make<GiftController>(*Project().Player, startup.Get<PlayerLivesController>());
    LevelServices::Current().gifts = &gifts;
    gifts.createLivesInboxPopup = [] { return LoadScreen<LivesInboxPopup>(LivesInboxPopup::PopupPath); };
}

// The task of the redeeming is handed back to the startup, which can wait for it.
STARTUP_TASK(GiftInboxInitialiser) { return startup.Get<GiftController>().RedeemGifts(); }
