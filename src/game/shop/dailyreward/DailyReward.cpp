/*
 * Decides whether the daily ad reward is on show and when it can next be claimed, and hands it
 * out. The save's DailyRewardModel holds the day of the last claim; the settings of the ad
 * placement give the level needed and the wait between ads. CreateRewardAndOpenPopup names the
 * reward, creates it, marks the day, saves, and then opens the popup. The name depends on the
 * mark, so that order matters.
 */
#include "DailyReward.h"

#include "ClocheRewardPopup.h"
#include "DailyRewardModel.h"
#include "DailyRewardWithAdClochePopup.h"
#include "engine/Screen.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/HomeServices.h"
#include "game/shop/adverts/AdsPlacementService.h"

static constexpr std::int64_t longestWaitForLoadedAd = 59;  // seconds

bool DailyReward::IsVisible() const {
    const AdPlacementConfiguration* rules = placements.GetConfigurationForPlacement(AdPlacements::DailyReward);
    // Without settings for the placement the reward stays hidden. The comparison is strict: with a
    // FurthestPassedLevel of 10 it appears once the player has reached level 11.
    return rules && rules->FurthestPassedLevel < menu.player->ReachedLevel();
}

std::int64_t DailyReward::GetTimeUntilCanClaimNextDailyReward() const {
    const std::int64_t lastClaim =
        TimeUtils::UnlessAhead(menu.player->Model<DailyRewardModel>()->LastClaimedUtcMidnight);
    // 0 means that it can be claimed now: there was no claim yet, or the last one belongs to an
    // earlier UTC day.
    if (lastClaim < 1 || lastClaim < TimeUtils::GetPreviousUtcMidnight()) return 0;
    const std::int64_t untilMidnight =
        std::max<std::int64_t>(TimeUtils::GetNextUtcMidnight() - TimeUtils::GetUtcNow(), 0);
    // After today's claim, the wait ends at the next ad that the placement allows or at midnight,
    // whichever comes first. With 7200 seconds to midnight and an ad allowed in 600, the result is
    // 600; with no time from the placement it is 7200.
    return std::min(placements.GetNextPlacementTimeForAd(AdPlacements::DailyReward).value_or(untilMidnight),
                    untilMidnight);
}

void DailyReward::PreCacheAd() {
    // Also true when the wait is 0, that is, when the reward can already be claimed.
    if (GetTimeUntilCanClaimNextDailyReward() <= longestWaitForLoadedAd)
        menu.RequestAdIfAvailable(AdPlacements::DailyReward);
}

// The first of a day has one name on all devices, so that it is paid once.  Only who has got that may earn another.
std::string DailyReward::NextReason() const {
    const std::int64_t today = TimeUtils::GetPreviousUtcMidnight();
    const std::string first = fmt::format("daily:{}", today);
    if (menu.player->Model<DailyRewardModel>()->LastClaimedUtcMidnight != today) return first;
    std::string reason = first;
    // The second reward of a day gets the first name with ":2" added, the third ":3", and so on up
    // to the first name not yet used. If the first was never given, the loop ends at once and its
    // name is used again.
    for (int number = 2; rewards.WasGivenFor(reason); ++number) reason = fmt::format("{}:{}", first, number);
    return reason;
}

// The home screen finds the reward in the depot, should its popup never come.
void DailyReward::CreateRewardAndOpenPopup() {
    // NextReason has to run before MarkRewardGiven, which would make the first claim of the day
    // look like a further one.
    const auto id =
        rewards.CreateReward(RewardType::eDailyReward, menu.player->ReachedLevel(), {.reason = NextReason()});
    // Marked even when no reward was created, so that this device also counts the day as claimed
    // if another one was faster.
    menu.player->Model<DailyRewardModel>()->MarkRewardGiven();
    menu.player->RequestWriteProgressSaveDataToExternal("Daily reward", {.immediate = true, .forceOfflineSave = true});
    if (!id) return Log(LogLevel::Warn, "There is no daily reward, or another device has got it");
    if (!menu.home->IsFurnishing()) CurrentScene().PopupManager->Open(CreateRewardPopup(*id));
}

Ref<AbstractPopupController> DailyReward::CreateRewardPopup(int rewardId) {
    auto popup = LoadScreen<DailyRewardWithAdClochePopup>(DailyRewardWithAdClochePopup::PopupPath);
    popup->SetupReward(rewardId);
    return popup;
}

Ref<AbstractPopupController> DailyReward::CreateInfoPopup() {
    return LoadScreen<ClocheRewardPopup>(ClocheRewardPopup::PopupPath);
}
