#pragma once
#include "game/records/RewardPayout.h"

// The mini-games, as the step that pays for those won sees them.
class IMiniGameRewards : public Tracked {
public:
    struct Won {
        std::string levelId;  // of the mini-game
        RewardPayout payout;
    };
    virtual std::vector<Won> UnclaimedRewards() const = 0;          // in the order of the mini-games
    virtual void SetRewardClaimed(const std::string& levelId) = 0;  // without a save
};
