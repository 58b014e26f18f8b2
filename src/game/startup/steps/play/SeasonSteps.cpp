// The seasons' dressing of home and launcher.
#include "game/framework/themes/ThemeManager.h"
#include "game/menu/HomeServices.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/startup/routine/Startup.h"

// Makes the season manager in one step and completes it in another, after giving it its questions
// about the player and the events. The theme manager in turn asks it whether there is a current
// season.
STARTUP_STEP(CreateSeasonManager) {
    Project().SeasonManager = &startup.Make<SeasonManager>(Engine::Current().resources);
}

STARTUP_STEP(InitSeasonManager) {
    HomeServices& home = HomeServices::Current();
    // A player counts as new until the kitchen's introduction has been played, but not when
    // ForcePlayerKitchen is set.
    Project().SeasonManager->isFirstTimeUser = [&home] {
        return home.RefreshFTUEState() < FTUEState::eKitchenCustomizationIntroPlayed
               && !home.firstTimeUser->ForcePlayerKitchen;
    };
    Project().SeasonManager->isThemedByEvent = [&home] { return home.IsLeagueShowing() && !home.League()->needsIntro; };
    Project().ThemeManager->hasCurrentSeason = [] { return Project().SeasonManager->GetCurrentSeason() != nullptr; };
    Project().SeasonManager->CompleteInitialisation(*Project().GlobalRemoteSettingsProvider);
}
