#pragma once
#include "DailyEventController.h"
#include "game/menu/HomeServices.h"

// The end of a day's event, on the home page: its popup, the serving to the mascot, and the reward.  However it ends, a
// finished dish is paid for once; a ceremony that is cut off before that comes again.
class DailyEventCeremony : public IDailyDish, public IHomeListener {
public:
    DailyEventCeremony(DailyEventController& event, const HomeServices& home, RewardPayoutCollectionHelper& payouts)
        : event(event),
          home(home),
          payouts(payouts) {}

    // On the home page.
    bool IsDue() const;  // the dish is finished, or its day is over
    bool TryBeginCeremony(const std::string& context) override;
    Routine Run(std::string context);               // at once
    Routine RunByItself(std::string context = "");  // when nothing keeps him busy
    void OnHomeIdle() override;

    bool IsEventEndCeremonyInProgress() const override { return isInProgress; }
    std::string GetJudgementDialogueIdToPlay() const override { return event.GetJudgementDialogueIdToPlay(); }
    std::string GetDialogueIdToPlay(bool didComplete) const override { return event.GetDialogueIdToPlay(didComplete); }
    void AwardReward() override;
    void OnEventEndCeremonyComplete() override { isServing = false; }

private:
    Routine ServeDish();
    void FlyRecipe(const Recipe& recipe) const;

    DailyEventController& event;
    const HomeServices& home;
    RewardPayoutCollectionHelper& payouts;
    bool isInProgress = false, isServing = false;
};
