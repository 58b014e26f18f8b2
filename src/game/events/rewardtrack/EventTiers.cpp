/*
 * Lays the goals of a track end to end as tiers, and finds for a total its tier and the runs of
 * the bar. Goals and rewards are paired by position. Create must have succeeded before a tier is
 * looked up.
 */
#include "EventTiers.h"

void EventTiers::Create(const ProgressModule& progress) {
    // Built aside and moved in last, so a throw leaves the former tiers untouched.
    std::vector<RewardTrackEventTierModel> created;
    // 64 bits let the check below see a sum too large for int before the next tier narrows it.
    std::int64_t total = 0;
    for (const Goal& goal : progress.Goals) {
        const int objective = goal.rules.empty() ? 0 : progress.TryGetRuleValue(goal.rules[0]).value_or(0);
        if (objective < 1) throw DataError(fmt::format("goal \"{}\": a tier needs something to collect", goal.Id));
        const std::size_t index = created.size();
        created.push_back({objective, int(total), {}});
        if (index < progress.Rewards.size()) created.back().Credits = progress.Rewards[index].credits;
        // The rewards of a track name their item as the type of the credit.
        for (RewardCredit& credit : created.back().Credits) credit.currency = credit.creditType;
        total += objective;
        if (total > std::numeric_limits<int>::max()) throw DataError("its tiers need too much");
    }
    if (created.empty()) throw DataError("it has no tiers");
    tiers = std::move(created);
}

int EventTiers::GetTierFromTotalCurrency(int total) const {
    // With starts 0, 10 and 30, a total of 10 gives tier 2: a full tier hands over to the next.
    // The lower bound of 1 catches a negative total.
    auto next = std::ranges::upper_bound(tiers, total, {}, &RewardTrackEventTierModel::TotalCurrencyToReachTier);
    return std::max(int(next - tiers.begin()), 1);
}

std::vector<TierFill> EventTiers::FillsBetween(int before, int after) const {
    std::vector<TierFill> fills;
    // With tiers of 10 and 20, going from 5 to 15 gives 5 to 10 in tier 1, then 0 to 5 in tier 2,
    // where it stops.
    for (int tier = GetTierFromTotalCurrency(before); tier <= MaxTier(); ++tier) {
        const auto& [objective, start, credits] = Tier(tier);
        auto collected = [&](int total) { return std::clamp(total - start, 0, objective); };
        fills.push_back({tier, collected(before), collected(after), objective});
        if (fills.back().to < objective) break;
    }
    return fills;
}
