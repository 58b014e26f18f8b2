/*
 * Translates the goals of an event's rewards into ranges of places, and answers what a given place
 * brings. Read rebuilds all ranges and has to run again when the rewards change. IdsAt serves
 * paying and CreditsAt the table, so the two may differ for the same place.
 */
#include "RankRewards.h"

#include "game/economy/rewards/ItemCurrencyId.h"

// "=" sets both ends, "<=" only the last and ">=" only the first. Goals of ">=" 4 and "<=" 10 thus
// give places 4 to 10. An unknown comparator is logged and leaves the range as it was.
void RankRewards::Range::Narrow(const std::string& comparator, int place) {
    if (comparator != "=" && comparator != "<=" && comparator != ">=")
        return Log(LogLevel::Error, fmt::format("The reward {}: Goal comparator not recoginized.", id));
    if (comparator != "<=") first = place;
    if (comparator != ">=") last = lastInTable = place;
}

RankRewards::Range RankRewards::RangeOf(const EventReward& reward, const ProgressModule& progress,
                                        const Options& options) {
    Range range = {.last = options.lastPlace, .lastInTable = options.lastInTable, .id = reward.Id};
    // Without a placeRule every reward is for places; with one, a reward needs at least one
    // readable rule of that type.
    bool isForPlaces = options.placeRule.empty();
    for (const Goal& goal : progress.GetGoals(reward)) {
        if (goal.rules.empty()) continue;
        const GoalRule& rule = goal.rules.front();
        const std::optional<int> place = progress.TryGetRuleValue(rule);
        if (!place || (!options.placeRule.empty() && rule.type != options.placeRule)) continue;
        isForPlaces = true;
        range.Narrow(rule.comparator, *place);
    }
    // The first place is at least 1, which keeps rewards for places away from 0, the value of both
    // startGift and an unknown place.
    range.first = isForPlaces ? std::max(range.first, 1) : startGift;
    if (!isForPlaces) range.last = startGift;
    return range;
}

void RankRewards::Read(const ProgressModule& progress, const Options& options) {
    ranges.clear();
    for (const EventReward& reward : progress.Rewards) {
        if (!options.isWanted(reward)) continue;
        Range& range = ranges.emplace_back(RangeOf(reward, progress, options));
        std::ranges::copy_if(reward.credits, std::back_inserter(range.credits),
                             [](auto& credit) { return credit.currency != ItemCurrencyId::AdReward; });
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
    // With lastInTable at 50, a reward open to all places is still among the ids at place 60, but
    // its credits are not listed there.
    for (const Range& range : ranges)
        if (range.Covers(place) && place <= range.lastInTable)
            credits.insert(credits.end(), range.credits.begin(), range.credits.end());
    return credits;
}
