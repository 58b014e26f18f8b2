#pragma once
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/menu/AdPlacements.h"

// What the daily ad has earned, under a cloche.  It offers no second ad.
class DailyRewardWithAdClochePopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DailyRewardWithAdClochePopup";
    DailyRewardWithAdClochePopup()
        : RewardHamperPopup({.type = RewardType::eDailyReward,
                             .adPlacement = AdPlacements::DailyReward,
                             .analyticsContext = "daily_reward",
                             .offersAd = false}) {}
};
