// The hot streaks: where each stands, and buttons for its points and its tier.
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class HotStreakDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<EventService> events = Project().EventService;
        bool isAny = false;
        for (const Ref<LiveEvent>& event : events ? events->GetAllEvents() : std::vector<Ref<LiveEvent>>())
            if (auto streak = event.As<HotStreakEvent>()) ShowStreak(streak), isAny = true;
        if (!isAny) AddLabel("There is no hot streak. The page \"Events\" starts one.");
    }

    void ShowStreak(Ref<HotStreakEvent> streak) {
        AddHeading(streak->Id());
        AddLiveLabel([streak] {
            if (!streak) return std::string("It was dropped.");
            const auto left = std::max(streak->EndTime - streak->Now(), Duration());
            return fmt::format("{}, from {} to {}\nTime left: {} s\nPlace {}, {} points for a win",
                               streak->CurrentState().Id, streak->StartTime.ToText(), streak->EndTime.ToText(),
                               std::chrono::duration_cast<std::chrono::seconds>(left).count(), streak->Place(),
                               streak->GetMultiplier());
        });
        AddMultiStepItem("Points", streak->Collected(), {1, 10, 100}, [streak](int step) {
            if (!streak) return 0;
            streak->ChangeCurrency(step);
            return streak->Collected();
        });
        AddMultiStepItem("Tier", streak->Tier(), {1}, [streak](int step) {
            if (!streak) return 0;
            streak->ChangeTier(step);
            return streak->Tier();
        });
    }
};
DEBUG_PAGE(HotStreakDebugPage);
