#pragma once
#include "game/records/ItemQuantity.h"

// Rewards that come with reaching or retrying a level.
class ILevelRewards : public Tracked {
public:
    virtual int LevelRewardProgression() const = 0;  // the level up to which they were handed out
    virtual bool HasUnredeemedLevelReward() const = 0;
    virtual bool IsRewardLevel(int level) const = 0;
    virtual void CreateLevelReward(int level) = 0;  // grants it and saves
    virtual void SyncLevelRewardProgress() = 0;

    struct RetryBoostReward {
        std::vector<ItemQuantity> payouts, adPayouts;
    };
    virtual std::optional<RetryBoostReward> GetRetryBoostReward(int level) const = 0;
};
