// The facts that targeting rules ask for.  They are made before any feature, so that each can connect its answers.
#include "game/framework/text/LocalisationUtils.h"
#include "game/level/LevelServices.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/startup/routine/Startup.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(CreatePlayerTargeting) {
    // Later steps fetch this same object with startup.Get and add to it, as CreateSessionTracker
    // does with the session number.
    auto& facts = startup.Make<IPlayerFacts>();
    facts.appVersion = *Project().CurrentAppVersion;
    facts.storeVendor = Build::Data().StoreVendor;
    facts.deviceRegion = LocalisationUtils::GetCountryCode();
    Project().PlayerTargeting = &startup.Make<PlayerTargeting>(facts);
}

STARTUP_STEP(InitValidationCriteria) {
    auto& facts = startup.Get<IPlayerFacts>();
    LevelServices& services = LevelServices::Current();
    // These are functions and not values, because the id, the level and the inventory change
    // during play; each question gets the present answer.
    facts.playerGmId = [&gameManager = startup.Get<GameManagerService>()] { return gameManager.Id(); };
    facts.level = [&services] { return services.player->LevelToPlay(); };
    facts.itemQuantity = [&services](const std::string& item) { return services.inventory->GetShownQuantity(item); };
    // Comes last, so that the mark is not set while the functions above are still missing.
    Project().PlayerTargeting->IsInitialised = true;
}
