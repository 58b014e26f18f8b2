#include "ExtraLifeAd.h"

#include "game/economy/hampers/HamperContents.h"
#include "game/economy/rewards/RewardManager.h"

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
    std::vector<ItemQuantity> items;
    for (const RewardPayout& payout : reward->items) items.push_back({payout.name, payout.quantity});
    const std::string receipt = HamperContents::Receipts::OfDepotReward(*reward).base;
    if (services.inventory->Grant(items, receipt, /*addToCurrencyBlock=*/false) == GrantResult::Refused) return false;
    rewards.RedeemReward(*id);
    return true;
}
