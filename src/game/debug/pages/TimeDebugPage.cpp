#include "game/debug/cheats/ClockCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Moves the game's clock, and the time at which the last session seems to have ended.
class TimeDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddClockControls(*this);
        AddHeading("End of the last session");
        AddSessionEndControls(*this);
    }
};
DEBUG_PAGE(TimeDebugPage);
