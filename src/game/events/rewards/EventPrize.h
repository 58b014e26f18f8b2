#pragma once
#include "game/events/SharedEvent.h"

// What an event pays once.  Mostly that is one of its rewards.
struct EventPrize {
    std::string what;  // its name among all that the event pays
    std::vector<RewardCredit> credits;
    std::function<bool()> isClaimable;
    std::function<void()> mark;  // notes that it is paid

    std::vector<RewardPayout> ShownPayouts() const;                    // without what this build can't pay
    bool HasSomethingToShow() const;                                   // else it is claimed without a hamper
    bool Claim(const Ref<SharedEvent>& event, RewardType type) const;  // false: it is not paid

    static EventPrize RewardOf(Ref<SharedEvent> event, const std::string& rewardId);  // without credits: there is none
};
