#pragma once
#include "packages/EventService/ProgressModule.h"

// A tier of a season pass.  It begins where the one before is complete.
struct SeasonPassTier {
    std::string GoalId;
    int TierValue = 0;  // its place among the tiers, from 0
    int TotalCollectiblesToReachTier = 0, TotalCollectiblesToCompleteTier = 0;
    std::string FreeReward, PremiumReward;  // their ids; empty: none
};

// Makes tiers of an event's goals, in their order.  A goal that asks for no number of collected items makes none.  A
// reward that is unlocked by "IAP" is for those who have bought the pass; of several the first one counts.
std::vector<SeasonPassTier> SeasonPassTiers(const ProgressModule& progress);
