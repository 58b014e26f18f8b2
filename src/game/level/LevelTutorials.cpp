/*
 * Hands the level's tutorial to the tutorial service and asks it whether the board is blocked;
 * without the service, nothing is loaded or blocked.
 */
#include "LevelTutorials.h"

#include "LevelServices.h"
#include "game/match/Level.h"

void LoadTutorialsOf(LevelSetup& setup) {
    LevelServices& services = LevelServices::Current();
    if (!services.tutorials) return;
    if (!setup.data.hasTutorial) return (void)services.tutorials->LoadLevelTutorials({});
    // Without a level ID, as on the side map, the pack does not count.
    bool isFromOtaPack = !setup.levelID.empty() && !services.levels.OtaPackCurrentLevelOverrideLoadedFrom().empty();
    setup.highlightedTiles = services.tutorials->LoadLevelTutorials(
        {setup.levelID, std::filesystem::path(setup.fileName).stem(), isFromOtaPack});
}

bool IsBoardBlockedByTutorial() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    return tutorials && tutorials->BlocksBoard();
}
