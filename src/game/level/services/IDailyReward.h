#pragma once
#include "base/Base.h"

// The daily reward, which the player may meet at home right after a level.
class IDailyReward : public Tracked {
public:
    virtual void PreCacheAd() = 0;  // requests the reward's advert, if one will be offered
};
