/*
 * Counters are raised and lowered through shared rows while the page is open, and the profile's
 * scores are synced once, when it closes.
 */
#include "game/debug/cheats/EventCounterCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Sets what the running events have collected.
class EventCountersDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddEventCounters(*this, CounterEditors::RaiseAndLower);
        AddButton("Print leaderboard info", PrintLeaderboardInfo);
    }
    void OnPageClosed() override { SyncProfileScores(); }
};
DEBUG_PAGE(EventCountersDebugPage);
