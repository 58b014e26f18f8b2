#include "game/debug/cheats/EndOfContentCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// What comes after the last level.  The page "Leagues" has the server's ranks.
class ChefLeagueDebugPage : public DebugMenuPage {
    void OnPageOpened() override { EndOfContentCheats::AddControls(*this); }
};
DEBUG_PAGE(ChefLeagueDebugPage);
