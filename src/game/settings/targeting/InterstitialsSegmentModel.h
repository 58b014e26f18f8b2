#pragma once
#include "ValidationCriteria.h"
#include "game/framework/scenes/TransitionInterstitial.h"

// When and how often one segment of the players sees interstitial ads.  Times are UTC seconds since 1970.
struct InterstitialsSegmentModel {
    std::string SegmentId;
    ::ValidationCriteria ValidationCriteria;
    std::string AdPlacementId = "AdPlace_Interstitial";
    std::vector<InterstitialBreaks> AdBreaks;

    int AdCooldownSeconds = 0;          // between two interstitials
    int GracePeriodSeconds = 0;         // after a purchase
    int WatchAdGracePeriodSeconds = 0;  // after the first boot, and after any ad

    // The default of -1 allows no interstitial at that break.
    int DailyLimitWinLevel = -1, DailyLimitClaimZorbelGift = -1, DailyLimitCompleteRecipe = -1,
        DailyLimitCompleteDailyChallenge = -1, DailyLimitLevelUp = -1;

    int SecondsSinceInstall = 0;                                                        // without any, for a new player
    int ConsiderPlayerLapsedAfterSeconds = 0, GracePeriodForUnlapsedPlayerSeconds = 0;  // for one who comes back

    bool IsInCooldown(std::int64_t lastSawInterstitialAdAt) const;  // -1: none was seen yet
    bool IsInGracePeriod(std::int64_t firstBootDate, std::int64_t lastSawAd) const;
    // The moment at which the grace period ends, not a duration.
    std::int64_t GetRemainingGracePeriod(std::int64_t firstBootDate, std::int64_t lastSawAd) const;

    void Describe(Fields& fields);
};
