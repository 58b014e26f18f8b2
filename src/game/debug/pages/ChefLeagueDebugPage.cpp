#include "game/debug/cheats/ChefLeagueCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// What comes after the last level.  The page "Leagues" has the server's ranks.
class ChefLeagueDebugPage : public DebugMenuPage {
    void OnPageOpened() override { ChefLeagueCheats::AddControls(*this); }
};
DEBUG_PAGE(ChefLeagueDebugPage);
