// The reward tracks: how far each is, and what the present level adds.
#include "EventDebugPage.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/level/LevelServices.h"

class RewardTrackEventPage : public EventDebugPage<RewardTrackEvent> {
    void ShowEvent(RewardTrackEvent&) override {
        AddReadout([](RewardTrackEvent& track) {
            return fmt::format("{}\nTier {} of {}: {}/{}\nCollected: {}, of which home has yet to show {}",
                               track.Entered() ? "Joined" : "Not joined", track.GetCurrentTier(),
                               track.Tiers().MaxTier(), track.GetCurrentTierProgress(),
                               track.GetCurrencyObjectiveForCurrentTier(), track.Collected(), track.Unprocessed());
        });
        AddCounter("Collected in levels", {1, 10, 100}, &RewardTrackEvent::Collected,
                   [](RewardTrackEvent& track, int step) { track.ChangeCurrency(step, true); });
        if (auto levels = LevelServices::Current().events.As<EventsInLevels>())
            AddCounter(
                "In this level", {1, 10},
                [levels](RewardTrackEvent& track) { return levels ? levels->CountedFor(track) : 0; },
                [levels](RewardTrackEvent& track, int step) {
                    if (levels) levels->ChangeCount(track, step);
                });
        AddAction("Forget all but what was paid", &RewardTrackEvent::ResetSaveData);
    }
};
DEBUG_PAGE(RewardTrackEventPage);
