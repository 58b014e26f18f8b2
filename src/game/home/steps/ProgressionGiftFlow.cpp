/*
 * Compares the reward manager's level count with the level the player has reached, and does its
 * work only when they differ. Run syncs the count and creates any gift before it animates the
 * ring; PresentGift then looks the gift up again by its type.
 */
#include "ProgressionGiftFlow.h"

#include "game/economy/rewards/RewardManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/StepWaits.h"

Routine ProgressionGiftFlow::Run() {
    auto isNew = [this] { return rewardManager.LevelRewardProgression() != player.ReachedLevel(); };
    if (isNew() && rewardManager.IsRewardLevel(player.ReachedLevel())) co_await UntilLoginHasEnded();
    if (!isNew()) co_return;
    const int level = player.ReachedLevel();
    const bool isGiftWaiting = rewardManager.HasUnredeemedLevelReward();
    // If level 20 is a reward level and the player has just reached it, the progress of level 19
    // names 20 as next; with an older gift still unopened, this one is missed.
    if (isGiftWaiting && rewardManager.GetLevelRewardProgress(level - 1).nextRewardLevel == level)
        Fire(GiftMissedSignal{"progression"});
    rewardManager.SyncLevelRewardProgress();
    // The count is already synced here, so the next visit does not report the same miss again.
    if (isGiftWaiting) co_return;

    // The gift is saved with the count, before the ring fills: nothing that cuts the show short can lose or repeat it.
    const auto [progress, nextRewardLevel, isRewardLevel] = rewardManager.GetLevelRewardProgress(level);
    if (isRewardLevel) rewardManager.CreateLevelReward(level);
    if (hud && hud->IsActive())
        co_await UntilCalledBack([&](auto done) { hud->MoveTo(isRewardLevel ? 1 : progress, done); });
    if (hud && isRewardLevel) co_await PresentGift();
}

Routine ProgressionGiftFlow::PresentGift() {
    const std::optional<int> rewardId = rewardManager.GetUnredeemedReward(RewardType::eLevelReward);
    if (!rewardId) co_return hud->Setup();
    if (hud->IsActive()) hud->OnLevelUp();  // the league hides it
    if (!home.IsLeagueShowing()) co_return;
    trace->Add(HomeFlowTraceFlags::ProgressionGiftReceived);
    co_await Announce([&] { return hud ? hud->CreateHamperPopup(*rewardId) : nullptr; });
}
