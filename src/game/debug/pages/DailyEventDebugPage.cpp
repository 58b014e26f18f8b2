// The dish of the day.
#include "game/framework/Refs.h"
#include "game/progression/dailyevent/DailyEventController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class DailyEventDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto event = Project().MetaGameHandler->TryGetFeature<DailyEventController>();
        AddLiveLabel([=] {
            const DailyEventSettings* today = event->GetCurrentEventSettings();
            if (!today) return std::string("There is no dish for today.");
            return fmt::format("{}: {} of {}{}\nEnds in {} s{}", std::string(ToJson(today->collectibleType)),
                               event->GetCollectedQuantity(), today->collectibleQuantity,
                               event->IsEventPlayable() ? "" : ", not playable",
                               event->GetTimeRemainingForCurrentEvent(), event->IsEventCompleted() ? ", served" : "");
        });
        AddButton("Collect 1", [=] { event->AddProgress(1); });
        AddButton("Collect all", [=] { event->AddProgress(std::numeric_limits<int>::max()); });
        AddButton("Begin today anew", [=] { event->ForceResetEvent(); });
    }
};
DEBUG_PAGE(DailyEventDebugPage);
