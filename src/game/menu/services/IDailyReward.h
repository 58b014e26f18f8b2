#pragma once
#include "base/Base.h"

class AbstractPopupController;

// The reward that the player earns once a day by watching an ad.  Its popups come set up, but not launched.
class IDailyReward : public Tracked {
public:
    virtual bool IsVisible() const = 0;
    virtual std::int64_t GetTimeUntilCanClaimNextDailyReward() const = 0;  // seconds
    virtual void PreCacheAd() = 0;  // requests its advert, if one will be offered: the player may meet it after a level
    virtual void CreateRewardAndOpenPopup() = 0;
    virtual Ref<AbstractPopupController> CreateRewardPopup(int rewardId) = 0;  // for one that waits in the depot
    virtual Ref<AbstractPopupController> CreateInfoPopup() = 0;
};
