// The side map: its lives, its levels and its shop.
#include "EventDebugPage.h"
#include "game/events/sidemap/SideMapEvent.h"
#include "game/framework/text/LocalizationManager.h"

// Shows how far the player is on the side map and changes it through the event's own calls. The
// page treats one won level as one collectible item, so both the level counter and the reset work
// on the event's items.
class SideMapEventDebugPage : public EventDebugPage<SideMapEvent> {
    void ShowEvent(SideMapEvent&) override {
        AddReadout([](SideMapEvent& map) {
            return fmt::format(
                "Levels won: {} of {}\nSide map lives: {}/{}\nSide map live in {}", map.CurrentLevelIndex(),
                map.LevelCount(), map.Lives(), map.Number("LivesSoftMaxDataRel"),
                LocalizationManager::LocalizeTimeSpan(map.TimeUntilNextLife(), TimeFormatType::LongHourMinuteSecond));
        });
        AddCounter("Lives", {1, 10}, &SideMapEvent::Lives, &SideMapEvent::AddLives);
        AddCounter("Levels won", {1}, &SideMapEvent::CurrentLevelIndex, [](SideMapEvent& map, int step) {
            // Once the event is complete, a step up does nothing.
            if (step > 0 && !map.IsEventComplete()) map.Items.CollectItemById(SharedEvent::CollectibleId, 1);
            if (step < 0) map.Items.ConsumeItemById(SharedEvent::CollectibleId, 1);
        });
        AddAction("Reset its levels", [](SideMapEvent& map) {
            // Consumes one item for each level won: at index 4 it takes four.
            map.Items.ConsumeItemById(SharedEvent::CollectibleId, unsigned(map.CurrentLevelIndex()));
        });
        // Assigns a whole new record, so each of its fields goes back to its default.
        AddAction("Forget lives, shop and talks", [](SideMapEvent& map) { map.Saved() = {}; });
    }
};
DEBUG_PAGE(SideMapEventDebugPage);
