#pragma once
#include "game/economy/hampers/RewardHamperPopup.h"

// What the daily ad has earned, under a cloche.  It offers no second ad.
class DailyRewardWithAdClochePopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DailyRewardWithAdClochePopup";
    DailyRewardWithAdClochePopup()
        : RewardHamperPopup({RewardType::eDailyReward, /*adPlacement=*/"", "daily_reward"}) {}
};
