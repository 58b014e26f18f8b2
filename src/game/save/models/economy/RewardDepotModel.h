#pragma once
#include "game/records/Reward.h"
#include "game/save/BaseSaveDataModel.h"

// The rewards that were granted and not yet redeemed.  Ids only go up, so a merge can tell a reward that the other copy
// has never seen from one that it has redeemed.  Where two devices gave one id to different rewards, both stay, and
// this device's gets a new id.
struct RewardDepotModel : SaveDataModel<RewardDepotModel> {
    std::vector<Reward> Rewards;
    int NextId = 0;
    std::vector<Reward> ConsumedRewardsThisSession;  // not stored

    int GenerateNextId();  // from 1

    void Describe(Fields& fields) override;
    MergeResult Merge(const RewardDepotModel& other);
    void Reset() override { Rewards.clear(); }
};
