/*
 * Offers the player at most one interstitial per run, tied to something good that just happened.
 * Run looks for a moment that the player's segment lists, then checks the player's state, and
 * hands the moment to the transition that shows the ad.
 */
#include "InterstitialAdFlow.h"

#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

Routine InterstitialAdFlow::Run() {
    if (!ads.IsInGroupA()) co_return;
    const auto moment = FindBreak();
    const bool isDue = (moment && IsPlayerInTheMood()) || ads.AlwaysShowInterstitials();
    // The exchange comes after isDue, so the wish to suppress one ad is used up only by an ad that
    // was due. WinLevel stands in when ads are forced and no moment was found.
    if (isDue && !std::exchange(level.home->SuppressInterstitialsOnce, false))
        interstitial.ShowAd(moment.value_or(InterstitialBreaks::WinLevel));
}

// The first that has come, and at which this player sees ads today.
std::optional<InterstitialBreaks> InterstitialAdFlow::FindBreak() const {
    using enum InterstitialBreaks;
    const auto segment = ads.GetConfigurationForInterstitial();
    if (!segment) return std::nullopt;
    // The order of the pushes is the priority: after a won level with a gift, WinLevel is taken
    // unless its cap is reached or the segment omits it.
    std::vector<InterstitialBreaks> moments;
    if (ads.IsLevelWon()) moments.push_back(WinLevel);
    for (auto [flag, moment] : {std::pair{HomeFlowTraceFlags::ProgressionGiftReceived, ClaimZorbelGift},
                                {HomeFlowTraceFlags::LevelledUp, LevelUp},
                                {HomeFlowTraceFlags::DailyEventCollected, CompleteDailyChallenge}})
        if (trace->IsFlagSet(flag)) moments.push_back(moment);
    if (forcedBreak) moments.push_back(*forcedBreak);
    auto found = std::ranges::find_if(moments, [&](InterstitialBreaks moment) {
        return std::ranges::count(segment->AdBreaks, moment) > 0 && ads.CheckDailyCap(moment);
    });
    return found == moments.end() ? std::nullopt : std::optional(*found);
}

bool InterstitialAdFlow::IsPlayerInTheMood() const {
    const bool isLearning =
        trace->IsFlagSet(HomeFlowTraceFlags::TutorialShown) || (level.tutorials && level.tutorials->IsPlaying());
    return ads.IsLevelWon() && ads.MayShowAtHome() && !isLearning;
}
