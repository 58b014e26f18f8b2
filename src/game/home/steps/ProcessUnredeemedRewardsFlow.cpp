/*
 * Asks the reward manager for one unredeemed reward after another and opens the popup that fits
 * its type. Run keeps the blacklist and does the waiting, while CreatePopup makes the choice; an
 * empty result passes the reward over for this run.
 */
#include "ProcessUnredeemedRewardsFlow.h"

#include "engine/Screen.h"
#include "game/economy/hampers/KitchenCustomisationRewardHamperPopup.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/economy/hampers/PlayerLevelHamperPopup.h"
#include "game/economy/hampers/VIPRewardHamperPopup.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/menu/steps/StepWaits.h"

// Popup must offer PopupPath and SetupReward(int); the result goes on as the common base class.
template<class Popup> static Ref<AbstractPopupController> HamperWith(int rewardId) {
    auto popup = LoadScreen<Popup>(Popup::PopupPath);
    popup->SetupReward(rewardId);
    return popup;
}

Routine ProcessUnredeemedRewardsFlow::Run() {
    std::vector<int> rewardBlacklist;
    if (rewardManager.GetUnredeemedReward(rewardBlacklist)) co_await UntilLoginHasEnded();
    while (auto reward = rewardManager.GetUnredeemedReward(rewardBlacklist)) {
        // Listed before its popup is tried, or a reward that is not shown here would come back
        // without end. If 7 and 9 wait, the list grows from {} to {7} to {7, 9}, and the third
        // query finds nothing.
        rewardBlacklist.push_back(reward->rewardId);
        co_await Announce([this, reward = *reward] {  // one that was made earlier would lie over what he is busy with
            Ref<AbstractPopupController> popup;
            // The Ref is declared outside the guarded call, so it stays empty if no popup gets
            // assigned.
            Guard("a reward's popup", [&] { popup = CreatePopup(reward); });
            return popup;
        });
    }
}

Ref<AbstractPopupController> ProcessUnredeemedRewardsFlow::CreatePopup(RewardManager::Unredeemed reward) {
    switch (reward.type) {
    case RewardType::eLevelReward:  // outside the league it waits in its medallion
        return home.IsLeagueShowing() ? HamperWith<LevelRewardHamperPopup>(reward.rewardId) : nullptr;
    case RewardType::eRewardTrackEvent:  // of any event or purchase: it had to wait for a version that can pay it
        return HamperWith<BaseEventRewardHamperPopup>(reward.rewardId);
    case RewardType::ePlayerXP:
        trace->Add(HomeFlowTraceFlags::LevelledUp);
        return HamperWith<PlayerLevelHamperPopup>(reward.rewardId);
    case RewardType::eVIPLeagueAdvert: return HamperWith<VIPRewardHamperPopup>(reward.rewardId);
    case RewardType::eCustomizationTaskGroup: return HamperWith<KitchenCustomisationRewardHamperPopup>(reward.rewardId);
    case RewardType::eDailyReward:
        return home.dailyReward ? home.dailyReward->CreateRewardPopup(reward.rewardId) : nullptr;
    case RewardType::eAny: Log(LogLevel::Error, "Reward has to have a specific type!"); return {};
    default: return {};
    }
}
