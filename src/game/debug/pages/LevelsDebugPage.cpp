#include "game/debug/cheats/LevelCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Starts any level file by its name.
class LevelsDebugPage : public DebugMenuPage {
    void OnPageOpened() override { LevelCheats::AddLevelList(*this, CloseDebugMenu); }
};
DEBUG_PAGE(LevelsDebugPage);
