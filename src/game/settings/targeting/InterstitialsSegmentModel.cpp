/*
 * Works out from UTC seconds whether an interstitial must still wait, and lists the segment's
 * fields by name. The cooldown runs from the last interstitial, while the grace period runs from
 * the first boot or the last ad, whichever is later. Both tests read the clock on each call and
 * keep no state, so the caller supplies the times of the events.
 */
#include "InterstitialsSegmentModel.h"

#include "game/framework/time/TimeUtils.h"

bool InterstitialsSegmentModel::IsInCooldown(std::int64_t lastSawInterstitialAdAt) const {
    // The end is exclusive: an ad seen at 1000 with a cooldown of 60 blocks up to 1059, and 1060
    // is free again.
    return lastSawInterstitialAdAt != -1 && TimeUtils::GetUtcNow() < lastSawInterstitialAdAt + AdCooldownSeconds;
}

bool InterstitialsSegmentModel::IsInGracePeriod(std::int64_t firstBootDate, std::int64_t lastSawAd) const {
    return TimeUtils::GetUtcNow() < GetRemainingGracePeriod(firstBootDate, lastSawAd);
}

std::int64_t InterstitialsSegmentModel::GetRemainingGracePeriod(std::int64_t firstBootDate,
                                                                std::int64_t lastSawAd) const {
    // With a first boot at 1000, an ad at 5000 and 300 seconds of grace this gives 5300; an ad
    // time of -1 loses to the boot and gives 1300.
    return std::max(firstBootDate, lastSawAd) + WatchAdGracePeriodSeconds;
}

void InterstitialsSegmentModel::Describe(Fields& fields) {
    fields("ValidationCriteria", ValidationCriteria);
    fields("SecondsSinceInstall", SecondsSinceInstall);
    fields("GracePeriodSeconds", GracePeriodSeconds);
    fields("WatchAdGracePeriodSeconds", WatchAdGracePeriodSeconds);
    fields("AdCooldownSeconds", AdCooldownSeconds);
    fields("ConsiderPlayerLapsedAfterSeconds", ConsiderPlayerLapsedAfterSeconds);
    fields("GracePeriodForUnlapsedPlayerSeconds", GracePeriodForUnlapsedPlayerSeconds);
    fields("AdBreaks", AdBreaks);
    fields("AdPlacementId", AdPlacementId);
    fields("DailyLimitWinLevel", DailyLimitWinLevel);
    fields("DailyLimitClaimZorbelGift", DailyLimitClaimZorbelGift);
    fields("DailyLimitCompleteRecipe", DailyLimitCompleteRecipe);
    fields("DailyLimitCompleteDailyChallenge", DailyLimitCompleteDailyChallenge);
    fields("DailyLimitLevelUp", DailyLimitLevelUp);
    fields("SegmentId", SegmentId);
}
