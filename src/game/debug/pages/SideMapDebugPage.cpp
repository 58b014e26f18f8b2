// The side map: its lives, its levels and its shop.
#include "game/events/sidemap/SideMapEventController.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/hub/MetaGameHandler.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class SideMapEventDebugPage : public DebugMenuPage {
    static Ref<SideMapEvent> Map() {
        Ref<MetaGameHandler> hub = Project().MetaGameHandler;
        Ref<SideMapEventController> mode = hub ? hub->TryGetFeature<SideMapEventController>() : nullptr;
        return mode ? mode->Event() : nullptr;
    }

    void OnPageOpened() override {
        Ref<SideMapEvent> map = Map();
        if (!map) {
            AddLabel("There is no side map. The page \"Events\" starts one.");
            return;
        }
        AddHeading("Event ID: " + map->Id());
        AddLabel("Event End Time: " + map->EndTime.ToText());
        AddLiveLabel([map] {
            if (!map) return std::string("It was dropped.");
            return fmt::format(
                "{}, {} of {} levels won\nSide map lives: {}/{}\nSide map live in {}", map->CurrentState().Id,
                map->CurrentLevelIndex(), map->LevelCount(), map->Lives(), map->Number("LivesSoftMaxDataRel"),
                LocalizationManager::LocalizeTimeSpan(map->TimeUntilNextLife(), TimeFormatType::LongHourMinuteSecond));
        });
        AddMultiStepItem("Lives", map->Lives(), {1, 10}, [map](int step) {
            if (!map) return 0;
            map->AddLives(step);
            return map->Lives();
        });
        AddMultiStepItem("Levels won", map->CurrentLevelIndex(), {1}, [map](int step) {
            if (!map) return 0;
            if (step > 0 && !map->IsEventComplete()) map->Items.CollectItemById(SharedEvent::CollectibleId, 1);
            if (step < 0) map->Items.ConsumeItemById(SharedEvent::CollectibleId, 1);
            return map->CurrentLevelIndex();
        });
        AddButton("Reset its levels", [this, map] {
            if (map) map->Items.ConsumeItemById(SharedEvent::CollectibleId, unsigned(map->CurrentLevelIndex()));
            Refresh();
        });
        AddButton("Forget lives, shop and talks", [this, map] {
            if (map) map->Saved() = {};
            Refresh();
        });
    }
};
DEBUG_PAGE(SideMapEventDebugPage);
