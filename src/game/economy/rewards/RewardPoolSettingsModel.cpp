/*
 * Finds and draws rewards from the pools of the game settings. The lookups filter one type's pool
 * into a list of pointers, take the first or draw one with the random service, and pair it with an
 * ad reward where one applies. The pointers lead into RewardsMap, so they hold only while its
 * pools are left unchanged.
 */
#include "RewardPoolSettingsModel.h"

using PoolRewards = RewardPoolSettingsModel::Rewards;

static PoolRewards FindInPool(const RewardPoolSettingsModel& model, RewardType type,
                              const std::function<bool(const Reward&)>& fits) {
    PoolRewards found;
    if (auto pool = model.RewardsMap.find(type); pool != model.RewardsMap.end())
        for (const Reward& reward : pool->second)
            if (fits(reward)) found.push_back(&reward);
    return found;
}

// `at` throws for an index equal to the size, so Range has to leave its upper end out.
static const Reward* DrawReward(const PoolRewards& rewards, IRandomService& random) {
    return rewards.empty() ? nullptr : rewards.at(random.Range(0, int(rewards.size())));
}

RewardPoolSettingsModel::Drawn RewardPoolSettingsModel::GetReward(RewardType type, int set) const {
    Rewards found = FindInPool(*this, type, [&](const Reward& reward) { return reward.set == set; });
    // If several rewards share a set, the first in the pool wins.
    return found.empty() ? Drawn() : Drawn{found[0], found[0]->adReward.get()};
}

RewardPoolSettingsModel::Drawn RewardPoolSettingsModel::GetReward(RewardType type, int level,
                                                                  const FilterRewardsDelegate& filter,
                                                                  IRandomService& random) const {
    Rewards eligible = FindInPool(*this, type, [&](const Reward& reward) { return reward.IsEligible(level); });
    const Reward* reward = DrawReward(filter(eligible), random);
    if (!reward) return {};
    // This ad reward is drawn from the unfiltered list, because `filter` got only a copy; it can
    // even be the same reward.
    if (type == RewardType::eVIPLeagueAdvert) return {reward, DrawReward(eligible, random)};
    // The ad reward is checked on its own, so it can be absent at a level where the main reward is
    // given.
    return {reward, reward->adReward && reward->adReward->IsEligible(level) ? reward->adReward.get() : nullptr};
}

PoolRewards RewardPoolSettingsModel::FindEligiblePlayerLevelRewards(int playerLevel) const {
    return FindInPool(*this, RewardType::ePlayerXP,
                      [&](const Reward& reward) { return reward.IsPlayerLevelEligible(playerLevel); });
}

const Reward* RewardPoolSettingsModel::GetPlayerLevelReward(int playerLevel, IRandomService& random) const {
    return DrawReward(FindEligiblePlayerLevelRewards(playerLevel), random);
}

void RewardPoolSettingsModel::OnPostDeserialisation() {
    for (const auto& [type, pool] : RewardsMap) std::ranges::for_each(pool, &Reward::Init);
}
