#include "RankRewards.h"

#include "game/economy/rewards/ItemCurrencyId.h"

void RankRewards::Read(const ProgressModule& progress, const Options& options) {
    ranges.clear();
    for (const EventReward& reward : progress.Rewards) {
        Range range = {.last = options.lastPlace, .id = reward.Id};
        bool isForPlaces = false;
        for (const Goal& goal : progress.GetGoals(reward)) {
            if (goal.rules.empty()) continue;
            const GoalRule& rule = goal.rules.front();
            const std::optional<int> place = progress.TryGetRuleValue(rule);
            if (rule.type != placeRule || !place) continue;
            isForPlaces = true;
            if (rule.comparator != "<=") range.first = *place;
            if (rule.comparator != ">=") range.last = *place;
        }
        if (!options.isWanted(reward) || !(isForPlaces || options.takesStartGifts)) continue;
        range.first = isForPlaces ? std::max(range.first, 1) : startGift;
        if (!isForPlaces) range.last = startGift;
        std::ranges::copy_if(reward.credits, std::back_inserter(range.credits),
                             [](auto& credit) { return credit.currency != ItemCurrencyId::AdReward; });
        ranges.push_back(std::move(range));
    }
}

std::vector<std::string> RankRewards::IdsAt(int place) const {
    std::vector<std::string> ids;
    for (const Range& range : ranges)
        if (range.Covers(place)) ids.push_back(range.id);
    return ids;
}

std::vector<RewardCredit> RankRewards::CreditsAt(int place) const {
    std::vector<RewardCredit> credits;
    for (const Range& range : ranges)
        if (range.Covers(place)) credits.insert(credits.end(), range.credits.begin(), range.credits.end());
    return credits;
}
