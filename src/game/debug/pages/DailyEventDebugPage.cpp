#include "game/debug/cheats/DailyEventCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// The dish of the day.
class DailyEventDebugPage : public DebugMenuPage {
    void OnPageOpened() override { AddDailyEventControls(*this); }
};
DEBUG_PAGE(DailyEventDebugPage);
