#pragma once
#include "game/economy/hampers/RewardHamperPopup.h"

// What the daily ad has earned, under a cloche.
class DailyRewardWithAdClochePopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DailyRewardWithAdClochePopup";
    DailyRewardWithAdClochePopup()
        : RewardHamperPopup({RewardType::eDailyReward, AdPlacements::DailyReward, "daily_reward"}) {}
};
