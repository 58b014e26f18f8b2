/*
 * Limits interstitial ads by a grace time and by daily counts for each break. One table links a
 * break to its count and to the segment's limit, and the check, the count, the reset and the merge
 * all go through it. The counts belong to the day of lastSawInterstitialAdAt, so on a new day
 * CheckDailyCap must run before CountAd. That time must also be set to today along with the count,
 * or the next check clears it.
 */
#include "AdsInterstitialDataModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MergeRules.h"

namespace {
struct DailyBreakCount {
    InterstitialBreaks moment;
    int AdsInterstitialDataModel::* count;
    int InterstitialsSegmentModel::* limit;
};
// A new break needs a row here, its two fields and its own line in Describe, which does not use
// the table. A break without a row has no daily limit and is not counted.
constexpr DailyBreakCount dailyBreakCounts[] = {
    {InterstitialBreaks::WinLevel, &AdsInterstitialDataModel::triggerCountTodayWinLevel,
     &InterstitialsSegmentModel::DailyLimitWinLevel},
    {InterstitialBreaks::ClaimZorbelGift, &AdsInterstitialDataModel::triggerCountTodayClaimZorbelGift,
     &InterstitialsSegmentModel::DailyLimitClaimZorbelGift},
    {InterstitialBreaks::CompleteRecipe, &AdsInterstitialDataModel::triggerCountTodayCompleteRecipe,
     &InterstitialsSegmentModel::DailyLimitCompleteRecipe},
    {InterstitialBreaks::CompleteDailyChallenge, &AdsInterstitialDataModel::triggerCountTodayCompleteDailyChallenge,
     &InterstitialsSegmentModel::DailyLimitCompleteDailyChallenge},
    {InterstitialBreaks::LevelUp, &AdsInterstitialDataModel::triggerCountTodayLevelUp,
     &InterstitialsSegmentModel::DailyLimitLevelUp},
};
}

void AdsInterstitialDataModel::ApplyGracePeriod(int seconds) {
    // With 1000 stored, a call at 900 for 60 seconds offers 960, and 1000 stays.
    TakeLarger(canShowAdAfterTimestampSeconds, TimeUtils::GetUtcNow() + seconds);
}

bool AdsInterstitialDataModel::CheckDailyCap(InterstitialBreaks moment, const InterstitialsSegmentModel* segment) {
    if (!segment) return true;
    if (TimeUtils::GetDayFromTime(lastSawInterstitialAdAt) != TimeUtils::GetCurrentDay()) ResetCounts();
    auto row = std::ranges::find(dailyBreakCounts, moment, &DailyBreakCount::moment);
    // With a limit of 3, counts 0 to 2 pass and 3 does not; a limit of 0 blocks the break.
    return row == std::end(dailyBreakCounts) || this->*row->count < segment->*row->limit;
}

void AdsInterstitialDataModel::CountAd(InterstitialBreaks moment) {
    for (const DailyBreakCount& row : dailyBreakCounts)
        if (row.moment == moment) ++(this->*row.count);
}

void AdsInterstitialDataModel::ResetCounts() {
    for (const DailyBreakCount& row : dailyBreakCounts) this->*row.count = 0;
}

void AdsInterstitialDataModel::Describe(Fields& fields) {
    fields("canShowAdAfterTimestampSeconds", canShowAdAfterTimestampSeconds);
    fields("lastSawAdAt", lastSawAdAt);
    fields("lastSawInterstitialAdAt", lastSawInterstitialAdAt);
    fields("triggerCountTodayWinLevel", triggerCountTodayWinLevel);
    fields("triggerCountTodayClaimZorbelGift", triggerCountTodayClaimZorbelGift);
    fields("triggerCountTodayCompleteRecipe", triggerCountTodayCompleteRecipe);
    fields("triggerCountTodayCompleteDailyChallenge", triggerCountTodayCompleteDailyChallenge);
    fields("triggerCountTodayLevelUp", triggerCountTodayLevelUp);
}

MergeResult AdsInterstitialDataModel::Merge(const AdsInterstitialDataModel& other) {
    // Both days are read before the times below are merged, as afterwards they could look equal.
    // Our count of 3 from day 10 and their 1 from day 11 give 1. On the same day they give 3, the
    // larger and not the sum, so ads known to both copies are not counted twice.
    const std::int64_t ourDay = TimeUtils::GetDayFromTime(lastSawInterstitialAdAt);
    const std::int64_t theirDay = TimeUtils::GetDayFromTime(other.lastSawInterstitialAdAt);
    for (const DailyBreakCount& row : dailyBreakCounts)
        if (theirDay > ourDay)
            this->*row.count = other.*row.count;
        else if (theirDay == ourDay)
            TakeLarger(this->*row.count, other.*row.count);
    TakeLarger(canShowAdAfterTimestampSeconds, other.canShowAdAfterTimestampSeconds);
    TakeLarger(lastSawAdAt, other.lastSawAdAt);
    TakeLarger(lastSawInterstitialAdAt, other.lastSawInterstitialAdAt);
    return MergeResult::WithMerge();
}
