// The filter for what players write, and its word lists.
#include "game/startup/routine/Startup.h"
#include "packages/BuildManager/Settings.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"

// Makes the word filter from lists shipped with the game, prepares it for the current language,
// and then updates it with the server's banned words. Both tasks need the filter to have been made
// by the first step.
STARTUP_STEP(CreateProfanityFilterService) {
    const Resources& resources = Engine::Current().resources;
    startup.MakeService<ProfanityFilterService>(
        ReadSettings<BadWordLists>(resources, "VantrelPlugins/BadWordFilter/PRD"),
        ReadSettings<BadWordFilterSettings>(resources, "VantrelPlugins/BadWordFilterSettings"));
}

// The language is read when the task starts.
STARTUP_TASK(InitSwearFiltering) {
    return startup.Get<ProfanityFilterService>().InitialiseAsync(
        startup.Get<LocalisationManager>().CurrentLanguage().LanguageCode);
}

STARTUP_TASK(ModerationServiceInitialiser) {
    BannedWordsResponse words = co_await startup.Get<GameManagerService>().ModerationService.GetBannedWordsAsync();
    // If the request failed, the filter keeps the lists it has. The data is moved, so words must
    // not be read afterwards.
    if (!words.WasError) co_await startup.Get<ProfanityFilterService>().UpdateSourcesAsync(std::move(words.data));
}
