// The hot streaks: where each stands, its points and its tier.
#include "EventDebugPage.h"
#include "game/events/hotstreak/HotStreakEvent.h"

// Shows the time, place and points for a win of a HotStreakEvent, and hands the steps of two
// counters to its ChangeCurrency and ChangeTier.
class HotStreakDebugPage : public EventDebugPage<HotStreakEvent> {
    void ShowEvent(HotStreakEvent&) override {
        AddReadout([](HotStreakEvent& streak) {
            // The difference turns negative once the end has passed; 90 seconds after it the page
            // shows 0 and not -90.
            const auto left = std::max(streak.EndTime - streak.Now(), Duration());
            return fmt::format("Time left: {} s\nPlace {}, {} points for a win",
                               std::chrono::duration_cast<std::chrono::seconds>(left).count(), streak.Place(),
                               streak.GetMultiplier());
        });
        AddCounter("Points", {1, 10, 100}, &HotStreakEvent::Collected, &HotStreakEvent::ChangeCurrency);
        AddCounter("Tier", {1}, &HotStreakEvent::Tier, &HotStreakEvent::ChangeTier);
    }
};
DEBUG_PAGE(HotStreakDebugPage);
