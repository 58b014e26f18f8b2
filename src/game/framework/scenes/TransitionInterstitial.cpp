/*
 * Decides whether an ad follows a won level, asks for it and passes its outcome on as signals. The
 * caller first asks ShouldShowTransitionInterstitial and then calls TryShowTransitionInterstitial,
 * which doesn't repeat the rules. The object is itself the listener for the ad, so the On methods
 * run later, when the outcome is known.
 */
#include "TransitionInterstitial.h"

#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"

static constexpr auto validSourceScenePath = "Assets/Scenes/MatchGameScene.kavon",
                      validTargetScenePath = "Assets/Scenes/MainMenuScene.kavon";

bool TransitionInterstitial::ShouldShowTransitionInterstitial(const std::string& currentScenePath,
                                                              const std::string& targetScenePath) {
    if (!ads || ads->IsInGroupA()) return false;
    if (currentScenePath != validSourceScenePath || targetScenePath != validTargetScenePath) return false;
    auto segment = ads->GetConfigurationForInterstitial();
    // The tester's switch overrides only the rules in ShouldShowAd. After a lost level it still
    // lets the ad through, but not for group A, another pair of scenes or a player without a
    // segment.
    return segment && (ShouldShowAd(*segment) || ads->AlwaysShowInterstitials());
}

// The daily cap comes last: asking for it may begin a new day.
bool TransitionInterstitial::ShouldShowAd(const IInterstitialAds::Segment& segment) {
    return ads->IsLevelWon() && std::ranges::count(segment.AdBreaks, InterstitialBreaks::WinLevel) > 0
           && !ads->IsInGracePeriod() && !ads->IsInCooldown() && ads->CheckDailyCap(InterstitialBreaks::WinLevel);
}

void TransitionInterstitial::TryShowTransitionInterstitial() {
    if (ads && !ads->IsInGroupA()) ShowAd(InterstitialBreaks::WinLevel);
}

// The ad counts when it is asked for, also if it fails then.
void TransitionInterstitial::ShowAd(InterstitialBreaks moment) {
    // Without a segment or an ad service this ends before anything is counted. Here ads must be
    // set, as only the callers check it.
    auto segment = ads->GetConfigurationForInterstitial();
    if (!segment || !ads->HasAdService()) return;
    ads->IncrementDailyAdCounter(moment);
    ads->ShowInterstitial(segment->AdPlacementId, this);
    ads->SetLastSawInterstitialAdAt(TimeUtils::GetUtcNow());
    ads->WriteProgress("Interstitial ads");
}

void TransitionInterstitial::OnShow(const AdImpressionData& impression) {
    Fire(AdShownSignal{{adSignalProvider, impression.GamePlacementId}});
    Fire(AdWatchedSignal{impression});
}

void TransitionInterstitial::OnShowFailed() { Log(LogLevel::Error, "Show interstitial failed."); }

// Reports the provider that the network names, whereas the shown and seen signals carry the fixed
// adSignalProvider.
void TransitionInterstitial::OnAdClicked(const std::string& placementId, const std::string& providerName) {
    Fire(AdClickedSignal{{providerName, placementId}});
}

void TransitionInterstitial::OnAdClosed(const std::string& placementId, const std::string&) {
    // Asks for the next ad as soon as this one is closed, so that it can load before the next
    // moment comes.
    ads->RequestInterstitialAd();
    Fire(AdSeenSignal{{adSignalProvider, placementId}});
    Fire(AdReturnedSignal());
}
