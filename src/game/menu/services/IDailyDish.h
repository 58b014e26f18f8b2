#pragma once
#include "base/Base.h"

// The daily event, which ends with a ceremony in which the mascot is served its dish.
class IDailyDish : public Tracked {
public:
    virtual bool IsEventEndCeremonyInProgress() const = 0;
    virtual bool TryBeginCeremony(const std::string& /*context*/) { return false; }  // at once, if it is due
    virtual std::string GetJudgementDialogueIdToPlay() const = 0;
    virtual std::string GetDialogueIdToPlay(bool didComplete) const = 0;
    virtual void AwardReward() = 0;  // at most once in a ceremony, and only for a completed dish
    virtual void OnEventEndCeremonyComplete() = 0;
};
