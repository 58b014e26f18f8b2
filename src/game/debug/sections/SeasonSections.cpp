// Forces a season's look.
#include "game/debug/popup/DebugSections.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/menu/seasons/SeasonManager.h"

// Takes an empty value for the default look, as the "Default" button does.
static void ForceSeason(std::optional<Season> season) {
    // The season is set before the main menu is loaded again, so the menu comes up with it. While
    // another transition runs, no second one is started and just the season is set.
    Project().SeasonManager->DebugSeason(std::move(season));
    if (!Project().TransitionService->IsTransitioning())
        Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
}

static void AddSeasonButtons(DebugRows& rows) {
    rows.AddButton("Default", [] { ForceSeason({}); });
    for (const Season& season : Project().SeasonManager->AvailableSeasons())
        rows.AddButton(season.id, [season] { ForceSeason(season); });
}

DEBUG_SECTION(ChangeSeason) { popup.AddPopupButton("Change Season", AddSeasonButtons); }
