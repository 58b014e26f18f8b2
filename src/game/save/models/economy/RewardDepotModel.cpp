/*
 * Hands out ids for granted rewards, stores the rewards and merges two depots. The merge first
 * gives new ids to our rewards that clash with the other copy's, then filters our list, then adds
 * what is new from the other. NextId of each side tells whether that side can have known an id, so
 * the order in which it is read and raised matters.
 */
#include "RewardDepotModel.h"

#include "StoredRewards.h"
#include "game/save/models/MergeRules.h"

int RewardDepotModel::GenerateNextId() {
    // A NextId of 0 or less is raised to 1 first, because DepotIdOf treats only positive ids as
    // real.
    const int id = NextId = std::max(NextId, 1);
    CountUp(NextId);
    return id;
}

void RewardDepotModel::Describe(Fields& fields) {
    DescribeAs(fields, "Rewards", Rewards, withStoredRewards<std::vector<Reward>>);
    fields("NextId", NextId);
}

static int DepotIdOf(const Reward& reward) { return std::max(reward.set, reward.setReference); }

static bool HoldsEqualReward(const std::vector<Reward>& rewards, const Reward& wanted) {
    return std::ranges::any_of(rewards, [&](const Reward& reward) { return reward.Equals(wanted); });
}

// Whether the list has another reward in this one's place.
static bool HoldsRivalReward(const std::vector<Reward>& rewards, const Reward& ours) {
    auto hasItsIds = [&](const Reward& reward) {
        return reward.set == ours.set && reward.setReference == ours.setReference;
    };
    return DepotIdOf(ours) > 0 && std::ranges::any_of(rewards, hasItsIds) && !HoldsEqualReward(rewards, ours);
}

// Only ids that are in use are replaced, so a reward without a setReference does not gain one.
static Reward WithDepotId(Reward reward, int id) {
    if (reward.set > 0) reward.set = id;
    if (reward.setReference > 0) reward.setReference = id;
    if (reward.adReward && reward.adReward->setReference > 0) {
        // The ad reward is shared by pointer. Changing it in place would also change the other
        // copies of this reward, so a new one is made.
        auto adReward = std::make_shared<Reward>(*reward.adReward);
        adReward->setReference = id;
        reward.adReward = adReward;
    }
    return reward;
}

MergeResult RewardDepotModel::Merge(const RewardDepotModel& other) {
    // Kept from before the merge raises NextId, since the test for the other's rewards below needs
    // the old value.
    const int ownNextId = NextId;
    // Raised before any id is generated, so that a moved reward gets an id neither side has used:
    // with 5 here and 8 there, it gets 8.
    TakeLarger(NextId, other.NextId);

    // Ours moves, not the server's: the other device must find its reward where it left it, or it would keep it twice.
    std::map<int, int> newIds;
    for (const Reward& reward : Rewards)
        if (!newIds.contains(DepotIdOf(reward)) && HoldsRivalReward(other.Rewards, reward))
            newIds[DepotIdOf(reward)] = GenerateNextId();

    std::vector<Reward> merged;
    // A reward that did not move stays if the other side had not reached its id or still holds it.
    // Otherwise the other side has redeemed it, and it is dropped.
    for (const Reward& reward : Rewards)
        if (auto moved = newIds.find(DepotIdOf(reward)); moved != newIds.end())
            merged.push_back(WithDepotId(reward, moved->second));
        else if (DepotIdOf(reward) >= other.NextId || HoldsEqualReward(other.Rewards, reward))
            merged.push_back(reward);
    for (const Reward& reward : other.Rewards) {
        // With an own NextId of 5, their reward 6 is new here, while their 3 that is missing here
        // was redeemed. An id that our own reward has just left counts as new too.
        const bool isNewHere = DepotIdOf(reward) >= ownNextId || newIds.contains(DepotIdOf(reward));
        if (isNewHere && !HoldsEqualReward(merged, reward)) merged.push_back(reward);
    }
    Rewards = std::move(merged);
    return MergeResult::WithMerge();
}
