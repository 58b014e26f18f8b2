/*
 * Gives reward tests an ad flow whose availability and outcome are set in advance, and a helper
 * that puts payouts into the depot of the running game and returns the id of the new reward.
 */
#pragma once
#include "game/RunningGame.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/economy/rewards/RewardManager.h"

struct ScriptedAds : IAdsFlow {
    bool IsAdAvailableForPlacement(const std::string&) const override { return isAvailable; }
    void RequestAd(const std::string& placement, const std::string&) override { requested += placement; }
    Task<AdOutcome> TryShowAd(std::string, std::string) override {
        ++shown;
        // The outcome comes a second after the call, so a test has to wait for it.
        co_await Seconds(1);
        co_return {isWatched};
    }
    bool isAvailable = true, isWatched = true;
    std::string requested;
    int shown = 0;
};

// Puts a reward into the depot of the running game, without a save.
inline int Deposit(std::vector<RewardPayout> payouts, std::vector<RewardPayout> adPayouts = {},
                   RewardType type = RewardType::eLevelReward) {
    const int id =
        Made<RewardManager>().CreateReward(type, Reward{.items = std::move(payouts)}, /*level=*/-1, {}).value();
    std::vector<Reward>& depot = Project().Player->Model<RewardDepotModel>()->Rewards;
    // The ad part is an entry of its own, tied to its base by setReference and the same uniqueId.
    if (!adPayouts.empty())
        depot.push_back({.setReference = id, .items = adPayouts, .uniqueId = depot.back().uniqueId});
    return id;
}
