#pragma once
#include "GMEventAdRewardSettingsModel.h"
#include "game/records/Reward.h"
#include "packages/EventService/ProgressModule.h"

// What an event's reward pays.  A credit "AdReward" stands for something that only an advert brings.
std::vector<RewardPayout> PayoutsOf(const std::vector<RewardCredit>& credits);
std::vector<RewardPayout> AdPayoutsOf(const std::vector<RewardCredit>& credits,
                                      const GMEventAdRewardSettingsModel& settings);  // drawn anew each time
