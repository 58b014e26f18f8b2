#pragma once
#include "game/menu/MenuServices.h"

class RewardManager;
class RewardPayoutCollectionHelper;

// A life for watching an ad.  What it pays is the entry eExtraLives of the reward pool.
class ExtraLifeAd : public Tracked {
public:
    ExtraLifeAd(MenuServices& services, RewardManager& rewards, RewardPayoutCollectionHelper& payouts)
        : services(services),
          rewards(rewards),
          payouts(payouts) {}

    Task<bool> Watch(int level);  // whether it was watched and paid for, which needs no popup to be still open

private:
    bool Pay(int level);

    MenuServices& services;
    RewardManager& rewards;
    RewardPayoutCollectionHelper& payouts;
};
