/*
 * Keeps the books of one hamper: which part of the reward is paid, and which paid payouts nobody
 * has taken yet. AdoptBaseReward records a base part that was paid by others; GrantAdReward then
 * pays the ad part through Pay and appends it. TakeGranted empties the granted list, and the
 * destructor releases whatever is still in it.
 */
#include "HamperContents.h"

#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/save/models/player/PlayerBehaviour.h"

std::string HamperContents::GiftSenderOf(RewardType type, const std::string& otherwise) {
    using enum RewardType;
    // Types outside this table fall back to the caller's text: ePlayerXP, for one, gets the
    // level-up key by default.
    static const std::map<RewardType, std::string> senders = {
        {eLevelReward, "Info[Inbox_ZorbelGift]"},
        {eVIPLeagueAdvert, "Info[Inbox_VIPChefLeague]"},
        {eVIPLeaguePosition, "Info[Inbox_VIPChefLeague]"},
        {eDailyReward, "Info[Inbox_DailyReward]"},
        {eCollaborativeTeamEvent, "Heading[TeamCollabEvent_Name]"},
        {eCompetitiveTeamEvent, "Heading[TeamCompEvent_Name]"},
        {eEocProgressReward, "Heading[EOCLevelRewards_Title]"},
        {eCustomizationTaskGroup, "Info[Inbox_Customization]"},
        {eCollectShopFinalGift, "Heading[CSEEvent_Title]"},
        {eCollectShopPurchasableItemGift, "Heading[CSEEvent_Title]"},
        {eFirstTryCompletionEvent, "Info[FTCGift_Title]"},
        {eRewardTrackEvent, "Info[Inbox_Event]"}};
    auto found = senders.find(type);
    return found == senders.end() ? otherwise : found->second;
}

HamperContents::Receipts HamperContents::Receipts::OfDepotReward(const Reward& baseReward) {
    // Without a unique id the set number stands in: set 7 gives reward:7 and reward-ad:7.
    const std::string id = baseReward.uniqueId.empty() ? std::to_string(baseReward.set) : baseReward.uniqueId;
    return {"reward:" + id, "reward-ad:" + id};
}

HamperContents::HamperContents(RewardServices& services, Reward baseReward, std::optional<Reward> adReward,
                               Receipts receipts)
    : services(&services),
      baseReward(std::move(baseReward)),
      adReward(adReward.value_or(Reward())),
      receipts(std::move(receipts)) {}

HamperContents::~HamperContents() {
    if (services && services->payouts) services->payouts->ReleasePayouts(granted);
}

void HamperContents::AdoptBaseReward() {
    isBasePartGranted = true;
    // Replaces the list, so it has to come before the ad part is appended, or that part would be
    // lost.
    granted = baseReward.items;
}

bool HamperContents::GrantAdReward() {
    // A repeated call reports true without paying again; before the base part is paid it reports
    // false.
    if (isAdPartGranted || !isBasePartGranted) return isAdPartGranted;
    // The ad part goes out under the base reward's type, so its gifts name the same sender.
    if (!Pay(*services, {.items = adReward.items, .type = baseReward.type}, receipts.ad)) return false;
    granted.insert(granted.end(), adReward.items.begin(), adReward.items.end());
    // Gifts and avatars lie in the save, and no reward is left in the depot that could bring them again.
    const bool isInSave = std::ranges::any_of(
        adReward.items, [](auto& payout) { return payout.isGift || payout.name == ItemCurrencyId::Avatar; });
    services->menu.player->RequestWriteProgressSaveDataToExternal("Hamper Ad Watched",
                                                                  {.immediate = isInSave, .forceOfflineSave = true});
    return isAdPartGranted = true;
}

bool HamperContents::Pay(RewardServices& services, const Reward& reward, const std::string& receipt) {
    if (services.payouts->GrantPayouts(reward.items, reward.type, GiftSenderOf(reward.type), receipt)
        == GrantResult::Refused)
        return false;
    if (reward.type == RewardType::eLevelReward && std::ranges::any_of(reward.items, &RewardPayout::isGift))
        services.menu.player->Model<PlayerBehaviour>()->ShouldShowRating = true;
    return true;
}
