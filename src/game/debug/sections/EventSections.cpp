// The timed events and the daily one.
#include "game/debug/cheats/DailyEventCheats.h"
#include "game/debug/cheats/EventCounterCheats.h"
#include "game/debug/cheats/EventMonitor.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(EventService) { popup.AddPopupButton("STU Event Service", AddEventMonitor); }

DEBUG_SECTION(EventCheats) {
    // Builds the popup from shared event counters, asked for in their OnlyRaise form, and adds the
    // leaderboard button under a heading of its own.
    popup.AddNextPopupButton("STU Event Cheats", [](DebugPopup& counters) {
        AddEventCounters(counters, CounterEditors::OnlyRaise);
        counters.AddHeading("Competitive Event Debug Menu");
        // The popup gets no result from this button.
        counters.AddButton("Print leaderboard info", PrintLeaderboardInfo);
    });
}

DEBUG_SECTION(DailyEvent) { popup.AddPopupButton("Daily Event", AddDailyEventControls); }
