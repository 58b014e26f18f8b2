#include "ProgressionGiftFlow.h"

#include "game/economy/rewards/RewardManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/StepWaits.h"

Routine ProgressionGiftFlow::Run() {
    const int level = player.LevelToPlay();
    if (rewardManager.LevelRewardProgression() == level) co_return;
    const bool isGiftWaiting = rewardManager.HasUnredeemedLevelReward();
    if (isGiftWaiting && rewardManager.GetLevelRewardProgress(level - 1).nextRewardLevel == level)
        Fire(GiftMissedSignal{"progression"});
    if (isGiftWaiting || !hud || !hud->IsActive()) co_return rewardManager.SyncLevelRewardProgress();

    const auto [progress, nextRewardLevel, isRewardLevel] = rewardManager.GetLevelRewardProgress(level);
    if (!isRewardLevel) rewardManager.SyncLevelRewardProgress();
    co_await UntilCalledBack([&](auto done) { hud->MoveTo(isRewardLevel ? 1 : progress, done); });
    if (isRewardLevel) co_await GiveGift(level);
}

Routine ProgressionGiftFlow::GiveGift(int level) {
    auto rewardId = rewardManager.CreateReward(RewardType::eLevelReward, level, {.takeOwnership = true, .save = true});
    rewardManager.SyncLevelRewardProgress();
    if (hud && rewardId) hud->OnLevelUp();
    if (hud && !rewardId) hud->Setup();
    if (!rewardId || !hud || !home.IsLeagueShowing()) co_return;
    trace->Add(HomeFlowTraceFlags::ProgressionGiftReceived);
    co_await ShowUntilClosed(hud->CreateHamperPopup(*rewardId));
}
