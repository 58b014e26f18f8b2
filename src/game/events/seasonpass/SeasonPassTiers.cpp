/*
 * Turns an event's goals into tiers, then hangs the rewards on them by goal id. The tiers have to
 * be complete before that second pass, which looks them up.
 */
#include "SeasonPassTiers.h"

static std::optional<int> CollectiblesFor(const Goal& goal, const ProgressModule& progress) {
    std::optional<int> least;
    for (const GoalRule& rule : goal.rules) {
        const std::optional<int> target = progress.TryGetRuleValue(rule);
        if (!target || rule.comparator != ">=" || rule.type != "collectable-item") continue;
        // Rules for 30 and 20 items give 20; value_or lets the first target stand against itself.
        least = std::min(least.value_or(*target), *target);
    }
    return least;
}

std::vector<SeasonPassTier> SeasonPassTiers(const ProgressModule& progress) {
    std::vector<SeasonPassTier> tiers;
    // Goals of 10 and 25 items give tiers from 0 to 10 and from 10 to 25. Nothing is sorted here,
    // so the goals must come in rising order.
    for (const Goal& goal : progress.Goals)
        if (const std::optional<int> total = CollectiblesFor(goal, progress))
            tiers.push_back(
                {.GoalId = goal.Id,
                 .TierValue = int(tiers.size()),
                 .TotalCollectiblesToReachTier = tiers.empty() ? 0 : tiers.back().TotalCollectiblesToCompleteTier,
                 .TotalCollectiblesToCompleteTier = *total});
    for (const EventReward& reward : progress.Rewards)
        for (const Goal& goal : progress.GetGoals(reward)) {
            auto tier = std::ranges::find(tiers, goal.Id, &SeasonPassTier::GoalId);
            // A goal that made no tier is passed over.
            if (tier == tiers.end()) continue;
            std::string& slot = reward.additionalUnlockCriteria == "IAP" ? tier->PremiumReward : tier->FreeReward;
            if (slot.empty()) slot = reward.Id;
        }
    return tiers;
}
