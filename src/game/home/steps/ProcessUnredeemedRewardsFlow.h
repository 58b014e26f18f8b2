#pragma once
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/Flow.h"
#include "game/menu/HomeServices.h"

// Opens the rewards that wait in the depot and that nobody else is about to show, each at most once in a run.
class ProcessUnredeemedRewardsFlow : public Flow {
public:
    ProcessUnredeemedRewardsFlow(RewardManager& rewardManager, const HomeServices& home)
        : rewardManager(rewardManager),
          home(home) {}
    std::string GetFlowName() const override { return "ProcessUnredeemedRewardsFlow"; }
    Routine Run() override;

private:
    Ref<AbstractPopupController> CreatePopup(RewardManager::Unredeemed reward);  // empty: not shown here

    RewardManager& rewardManager;
    const HomeServices& home;
};
