// The reward tracks: how far each is, and what the present level adds.
#include "game/events/levels/EventsInLevels.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class RewardTrackEventPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<EventService> events = Project().EventService;
        bool isAny = false;
        for (const Ref<LiveEvent>& event : events ? events->GetAllEvents() : std::vector<Ref<LiveEvent>>())
            if (auto track = event.As<RewardTrackEvent>()) ShowTrack(track), isAny = true;
        if (!isAny) AddLabel("There is no reward track. The page \"Events\" starts one.");
    }

    void ShowTrack(Ref<RewardTrackEvent> track) {
        AddHeading(track->Text("EventNameLabelRel"));
        AddLiveLabel([track] {
            if (!track) return std::string("It was dropped.");
            return fmt::format("{}, {}\nTier {} of {}: {}/{}\nCollected: {}, of which home has yet to show {}",
                               track->CurrentState().Id, track->Entered() ? "joined" : "not joined",
                               track->GetCurrentTier(), track->Tiers().MaxTier(), track->GetCurrentTierProgress(),
                               track->GetCurrencyObjectiveForCurrentTier(), track->Collected(), track->Unprocessed());
        });
        AddMultiStepItem("Collected in levels", track->Collected(), {1, 10, 100}, [track](int step) {
            if (!track) return 0;
            track->ChangeCurrency(step, true);
            return track->Collected();
        });
        if (auto levels = LevelServices::Current().events.As<EventsInLevels>())
            AddMultiStepItem("In this level", levels->CountedFor(*track), {1, 10}, [track, levels](int step) {
                if (!track || !levels) return 0;
                levels->ChangeCount(*track, step);
                return levels->CountedFor(*track);
            });
        AddButton("Forget all but what was paid", [this, track] {
            if (track) track->ResetSaveData();
            Refresh();
        });
    }
};
DEBUG_PAGE(RewardTrackEventPage);
