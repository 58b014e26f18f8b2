#pragma once
#include "game/records/Reward.h"
#include "game/save/BaseSaveDataModel.h"

// The rewards that were granted and not yet redeemed.  A merge keeps each reward that neither copy has redeemed, by its
// unique id; one from an older save counts as redeemed if the other copy lacks it and has passed its id.  Where two
// devices gave one id to different rewards, both stay, and this device's gets a new id.
struct RewardDepotModel : SaveDataModel<RewardDepotModel> {
    std::vector<Reward> Rewards;
    int NextId = 0;
    std::map<std::string, int> Redeemed;             // the latest unique ids, each with the NextId of its time
    std::vector<Reward> ConsumedRewardsThisSession;  // not stored

    int GenerateNextId();  // from 1
    bool Redeem(int id);   // removes the reward with its ad reward; false if it is not there

    void Describe(Fields& fields) override;
    MergeResult Merge(const RewardDepotModel& other);
    void Reset() override { Rewards.clear(); }
};
