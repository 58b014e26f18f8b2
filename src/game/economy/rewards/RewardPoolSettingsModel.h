#pragma once
#include "game/records/IRandomService.h"
#include "game/records/Reward.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The pools from which rewards are drawn.  What it hands out points into this model, and is null where there is none.
struct RewardPoolSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.reward-pool-settings-model.v1";
    std::map<RewardType, std::vector<Reward>> RewardsMap;

    struct Drawn {
        const Reward *reward = nullptr, *adReward = nullptr;
    };
    using Rewards = std::vector<const Reward*>;
    using FilterRewardsDelegate = std::function<Rewards(Rewards candidates)>;

    Drawn GetReward(RewardType type, int set) const;
    Drawn GetReward(RewardType type, int level, const FilterRewardsDelegate& filter, IRandomService& random) const;
    Rewards FindEligiblePlayerLevelRewards(int playerLevel) const;
    const Reward* GetPlayerLevelReward(int playerLevel, IRandomService& random) const;

    void OnPostDeserialisation() override;
    void Describe(Fields& fields) override { fields("RewardsMap", RewardsMap); }
};
