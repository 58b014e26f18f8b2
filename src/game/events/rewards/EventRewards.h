#pragma once
#include "game/records/Reward.h"
#include "packages/EventService/ProgressModule.h"

// What an event's reward pays.  Its part for an advert, "AdReward", is left out.
std::vector<RewardPayout> PayoutsOf(const std::vector<RewardCredit>& credits);
