#pragma once
#include "base/Base.h"

// What the remote settings, the player's save and the ad network know about the ad after a won level.
class IInterstitialAds : public Tracked {
public:
    virtual bool HasSegment() const = 0;               // there are ads, and settings that apply to this player
    virtual bool AlwaysShowInterstitials() const = 0;  // a tester's switch
    virtual bool IsInGroupA() const = 0;               // of the experiment, whose players never see this ad

    virtual bool IsLevelWon() const = 0;  // the one that the player leaves
    virtual bool HasWinLevelBreak() const = 0;
    virtual bool IsInGracePeriod() const = 0;  // after the first start, or after any ad
    virtual bool IsInCooldown() const = 0;     // after the last interstitial
    virtual bool CheckDailyCap() = 0;          // whether today allows one more; on a new day the count begins here

    virtual void CountWinLevelAd() = 0;  // in the player's save, with the time
    virtual void ShowInterstitial() = 0;
};

// Whether an ad follows the level that the player leaves for the home screen.
class TransitionInterstitial {
public:
    explicit TransitionInterstitial(Ref<IInterstitialAds> ads) : ads(ads) {}

    bool ShouldShowTransitionInterstitial(const std::string& currentScenePath, const std::string& targetScenePath);
    void TryShowTransitionInterstitial();

private:
    bool ShouldShowAd();
    Ref<IInterstitialAds> ads;
};
