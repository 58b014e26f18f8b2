#pragma once
#include "packages/EventService/ProgressModule.h"

// A tier of a reward track.
struct RewardTrackEventTierModel {
    int CurrencyToCompleteTier = 0;
    int TotalCurrencyToReachTier = 0;   // where the tier before it ends
    std::vector<RewardCredit> Credits;  // what it pays; the first stands at the end of the bar
};

// One run of the bar, within one tier.
struct TierFill {
    int tier = 0, from = 0, to = 0, objective = 0;
    bool Completes() const { return from < objective && to == objective; }
};

// The tiers of a track, counted from 1.  There is at least one, and each has something to collect.
class EventTiers {
public:
    void Create(const ProgressModule& progress);  // throws DataError

    int MaxTier() const { return int(tiers.size()); }
    int MaxCurrency() const { return End(MaxTier()); }
    const RewardTrackEventTierModel& Tier(int tier) const { return tiers.at(std::size_t(tier - 1)); }
    int End(int tier) const { return Tier(tier).TotalCurrencyToReachTier + Tier(tier).CurrencyToCompleteTier; }
    int GetTierFromTotalCurrency(int total) const;  // more than the whole track leaves it in the last tier

    // How the bar moves from one total to another.  It ends in the first tier that is not full.
    std::vector<TierFill> FillsBetween(int before, int after) const;

private:
    std::vector<RewardTrackEventTierModel> tiers;
};
