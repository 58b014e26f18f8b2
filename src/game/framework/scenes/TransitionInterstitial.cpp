#include "TransitionInterstitial.h"

bool TransitionInterstitial::ShouldShowTransitionInterstitial(const std::string& currentScenePath,
                                                              const std::string& targetScenePath) {
    return currentScenePath == "Assets/Scenes/MatchGameScene.kavon"
           && targetScenePath == "Assets/Scenes/MainMenuScene.kavon" && ads && ads->HasSegment()
           && (ShouldShowAd() || ads->AlwaysShowInterstitials());
}

// The daily cap comes last: asking for it may begin a new day.
bool TransitionInterstitial::ShouldShowAd() {
    return ads->IsLevelWon() && ads->HasWinLevelBreak() && !ads->IsInGracePeriod() && !ads->IsInCooldown()
           && ads->CheckDailyCap();
}

void TransitionInterstitial::TryShowTransitionInterstitial() {
    if (!ads || ads->IsInGroupA() || !ads->HasSegment()) return;
    ads->CountWinLevelAd();  // first: an ad that fails counts, too
    ads->ShowInterstitial();
}
