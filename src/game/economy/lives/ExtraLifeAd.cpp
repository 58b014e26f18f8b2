/*
 * Shows the ad for an extra life and, once it has been watched, creates a reward from the pool,
 * grants its payouts and redeems it. Watch returns true only if both the ad and the payment
 * succeed.
 */
#include "ExtraLifeAd.h"

#include "game/economy/hampers/HamperContents.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"

Task<bool> ExtraLifeAd::Watch(int level) {
    if (!services.ads) co_return false;
    const bool isWatched = co_await services.ads->TryShowAd(AdPlacements::ExtraLife);
    if (!isWatched) co_return false;
    services.player->RequestWriteProgressSaveDataToExternal("Retry with ads Ad Watched", {.forceOfflineSave = true});
    co_return Pay(level);
}

bool ExtraLifeAd::Pay(int level) {
    const std::optional<int> id = rewards.CreateReward(RewardType::eExtraLives, level, {.takeOwnership = true});
    const std::optional<Reward> reward = id ? rewards.GetHamperReward(*id, "").baseReward : std::nullopt;
    if (!reward) {
        Log(LogLevel::Error, fmt::format("The reward pool has no extra life for level {}", level));
        return false;
    }
    const std::string receipt = HamperContents::Receipts::OfDepotReward(*reward).base;
    // Only Refused stops here and leaves the reward unredeemed. AlreadyPaid goes on, so that a
    // reward whose receipt is settled is still redeemed.
    if (payouts.GrantPayouts(reward->items, reward->type, "Info[Inbox_Shop]", receipt) == GrantResult::Refused)
        return false;
    payouts.ReleasePayouts(reward->items);  // the counter shows them at once
    rewards.RedeemReward(*id);
    return true;
}
