// The reward tracks: how far each is, and what the present level adds.
#include "EventDebugPage.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/level/popups/LevelCompletePopup.h"

// The handlers are given the track as an argument and do not capture one, so they hold no
// reference to a track between presses.
class RewardTrackEventPage : public EventDebugPage<RewardTrackEvent> {
    // Only then home will show it, and pay the tiers that it fills.
    static bool IsLevelCompleteShown() {
        // Asked at each call. It is false without a popup manager, and also when the popup on top
        // is of another kind, as the cast then gives null.
        Ref<PopupManager> popups = CurrentScene().PopupManager;
        return popups && popups->CurrentPopup().As<LevelCompletePopup>();
    }

    void ShowEvent(RewardTrackEvent&) override {
        AddReadout([](RewardTrackEvent& track) {
            return fmt::format("Entered (start popup shown): {}\nEvent terminated: {}\nTier {} of {}: {}/{}\n"
                               "Collected: {}, of which home has yet to show {}",
                               TrueOrFalse(track.Entered()), TrueOrFalse(track.IsTerminated()), track.GetCurrentTier(),
                               track.Tiers().MaxTier(), track.GetCurrentTierProgress(),
                               track.GetCurrencyObjectiveForCurrentTier(), track.Collected(), track.Unprocessed());
        });
        // Whether the level's end is on screen is tested at each press, so the same button can act
        // differently before and after it.
        AddCounter("Collected in levels", {1, 10, 100}, &RewardTrackEvent::Collected,
                   [](RewardTrackEvent& track, int step) { track.ChangeCurrency(step, IsLevelCompleteShown()); });
        // These rows are there only if the page is opened while a level has its events.
        if (auto levels = LevelServices::Current().events.As<EventsInLevels>()) {
            // The level may end while the page stays open, so each handler tests levels again: the
            // count then reads 0 and the steps do nothing.
            AddCounter(
                "In this level", {1, 10},
                [levels](RewardTrackEvent& track) { return levels ? levels->CountedFor(track) : 0; },
                [levels](RewardTrackEvent& track, int step) {
                    if (levels) levels->ChangeCount(track, step);
                });
            // ChangeCount takes a difference, not a new value, so the reset takes off what is
            // there: a count of 7 is changed by -7.
            AddAction("Reset this level's count", [levels](RewardTrackEvent& track) {
                if (levels) levels->ChangeCount(track, -levels->CountedFor(track));
            });
        }
        AddAction("Terminate event", &RewardTrackEvent::TerminateCompletedOrEndedEvent);
        AddAction("Forget all but what was paid", &RewardTrackEvent::ResetSaveData);
    }
};
DEBUG_PAGE(RewardTrackEventPage);
