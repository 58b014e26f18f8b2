#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "game/settings/targeting/InterstitialsSegmentModel.h"

// When interstitial ads may be shown, and how many were shown at each break on the (UTC) day of the last one.  A merge
// takes the later times, and the counts of the later day.
struct AdsInterstitialDataModel : SaveDataModel<AdsInterstitialDataModel> {
    std::int64_t canShowAdAfterTimestampSeconds = -1;  // -1 in all three: none
    std::int64_t lastSawAdAt = -1;                     // a rewarded one
    std::int64_t lastSawInterstitialAdAt = -1;
    int triggerCountTodayWinLevel = 0, triggerCountTodayClaimZorbelGift = 0, triggerCountTodayCompleteRecipe = 0,
        triggerCountTodayCompleteDailyChallenge = 0, triggerCountTodayLevelUp = 0;

    void ApplyGracePeriod(int seconds);  // from now; it never shortens one
    // Whether the segment allows one more at this break.  A new day's counts begin here.
    bool CheckDailyCap(InterstitialBreaks moment, const InterstitialsSegmentModel* segment);
    void CountAd(InterstitialBreaks moment);
    void ResetCounts();

    void Describe(Fields& fields) override;
    void BeforeReading() override { canShowAdAfterTimestampSeconds = lastSawAdAt = lastSawInterstitialAdAt = 0; }
    MergeResult Merge(const AdsInterstitialDataModel& other);
    void Reset() override { *this = {}; }
};
