#include "RewardDepotModel.h"

#include "game/save/models/MergeRules.h"
#include "game/save/models/economy/StoredRewards.h"

static constexpr std::size_t redeemedRewardsKept = 200;

static void ForgetOldestRedemptions(std::map<std::string, int>& redeemed) {
    while (redeemed.size() > redeemedRewardsKept)
        redeemed.erase(std::ranges::min_element(redeemed, {}, [](const auto& entry) { return entry.second; }));
}

int RewardDepotModel::GenerateNextId() {
    const int id = NextId = std::max(NextId, 1);
    CountUp(NextId);
    return id;
}

bool RewardDepotModel::Redeem(int id) {
    if (id < 1) return false;  // 0 stands in every entry, for "no id" or "no reference"
    auto belongs = [=](const Reward& reward) { return reward.set == id || reward.setReference == id; };
    for (const Reward& reward : Rewards | std::views::reverse) {
        if (!belongs(reward)) continue;
        ConsumedRewardsThisSession.push_back(reward);
        if (!reward.uniqueId.empty()) Redeemed[reward.uniqueId] = NextId;
    }
    ForgetOldestRedemptions(Redeemed);
    return std::erase_if(Rewards, belongs) > 0;
}

void RewardDepotModel::Describe(Fields& fields) {
    DescribeAs(fields, "Rewards", Rewards, withStoredRewards<std::vector<Reward>>);
    fields("NextId", NextId);
    fields("Redeemed", Redeemed).OmitEmpty();
}

static int DepotIdOf(const Reward& reward) { return std::max(reward.set, reward.setReference); }

// Whether this copy lacks the reward because it was opened there, and that is forgotten: the note of its opening would
// have been younger than the reward, and all that are left are.
static bool WasOpenedLongAgo(const RewardDepotModel& copy, const Reward& reward) {
    const bool hasForgotten = copy.Redeemed.size() >= redeemedRewardsKept;
    return hasForgotten && !reward.uniqueId.empty()
           && std::ranges::none_of(copy.Rewards, [&](const Reward& each) { return each.uniqueId == reward.uniqueId; })
           && DepotIdOf(reward) < std::ranges::min(std::views::values(copy.Redeemed));
}

static bool HoldsEqualReward(const std::vector<Reward>& rewards, const Reward& wanted) {
    return std::ranges::any_of(rewards, [&](const Reward& reward) {
        const bool areToldApart = !reward.uniqueId.empty() && !wanted.uniqueId.empty();
        return reward.Equals(wanted) && (!areToldApart || reward.uniqueId == wanted.uniqueId);
    });
}

// Whether the list has this very reward in another form: under an id that an earlier merge gave it, or with what the
// other device has drawn for the same reason.
static bool HoldsOtherForm(const std::vector<Reward>& rewards, const Reward& ours) {
    auto isSame = [&](const Reward& reward) { return reward.uniqueId == ours.uniqueId; };
    auto isEqual = [&](const Reward& reward) { return isSame(reward) && reward.Equals(ours); };
    return !ours.uniqueId.empty() && std::ranges::any_of(rewards, isSame) && std::ranges::none_of(rewards, isEqual);
}

// Whether the list has another reward in this one's place.
static bool HoldsRivalReward(const std::vector<Reward>& rewards, const Reward& ours) {
    auto hasItsIds = [&](const Reward& reward) {
        return reward.set == ours.set && reward.setReference == ours.setReference;
    };
    return DepotIdOf(ours) > 0 && std::ranges::any_of(rewards, hasItsIds) && !HoldsEqualReward(rewards, ours);
}

static Reward WithDepotId(Reward reward, int id) {
    if (reward.set > 0) reward.set = id;
    if (reward.setReference > 0) reward.setReference = id;
    if (reward.adReward && reward.adReward->setReference > 0) {
        auto adReward = std::make_shared<Reward>(*reward.adReward);
        adReward->setReference = id;
        reward.adReward = adReward;
    }
    return reward;
}

MergeResult RewardDepotModel::Merge(const RewardDepotModel& other) {
    const RewardDepotModel before = *this;
    const int ownNextId = NextId;
    TakeLarger(NextId, other.NextId);
    TakeLargerByKey(Redeemed, other.Redeemed);
    std::erase_if(Rewards, [&](const Reward& reward) {
        return Redeemed.contains(reward.uniqueId) || WasOpenedLongAgo(other, reward)
               || HoldsOtherForm(other.Rewards, reward);
    });

    // Ours moves, not the server's: the other device must find its reward where it left it, or it would keep it twice.
    std::map<int, int> newIds;
    for (const Reward& reward : Rewards)
        if (!newIds.contains(DepotIdOf(reward)) && HoldsRivalReward(other.Rewards, reward))
            newIds[DepotIdOf(reward)] = GenerateNextId();

    std::vector<Reward> merged;
    for (const Reward& reward : Rewards)
        if (auto moved = newIds.find(DepotIdOf(reward)); moved != newIds.end())
            merged.push_back(WithDepotId(reward, moved->second));
        else if (!reward.uniqueId.empty() || DepotIdOf(reward) >= other.NextId
                 || HoldsEqualReward(other.Rewards, reward))
            merged.push_back(reward);
    for (const Reward& reward : other.Rewards) {
        const bool isNewHere = reward.uniqueId.empty()
                                   ? DepotIdOf(reward) >= ownNextId || newIds.contains(DepotIdOf(reward))
                                   : !Redeemed.contains(reward.uniqueId) && !WasOpenedLongAgo(before, reward);
        if (isNewHere && !HoldsEqualReward(merged, reward)) merged.push_back(reward);
    }
    Rewards = std::move(merged);
    ForgetOldestRedemptions(Redeemed);
    return MergeResult::WithMerge();
}
