#pragma once
#include "game/framework/signals/AdSignals.h"

// The moments at which a full-screen ad may be shown.
ENUM(InterstitialBreaks, WinLevel, ClaimZorbelGift, CompleteRecipe, CompleteDailyChallenge, LevelUp);

// Is told the outcome of a requested ad.
class IInterstitialListener : public Tracked {
public:
    virtual void OnShow(const AdImpressionData& impression) = 0;
    virtual void OnShowFailed() = 0;
    virtual void OnAdClicked(const std::string& placementId, const std::string& providerName) = 0;
    virtual void OnAdClosed(const std::string& placementId, const std::string& providerName) = 0;
};

// What interstitial ads need from the remote settings, the player's save and the ad network.
class IInterstitialAds : public Tracked {
public:
    struct Segment {  // the settings for one kind of player
        std::vector<InterstitialBreaks> AdBreaks;
        std::string AdPlacementId;
    };
    virtual std::optional<Segment> GetConfigurationForInterstitial() const = 0;  // none: no ads for this player
    virtual bool AlwaysShowInterstitials() const = 0;                            // a tester's switch
    virtual bool IsInGroupA() const = 0;  // of the experiment, whose players never see an ad after a level

    virtual bool IsLevelWon() const = 0;                        // the one that the player leaves
    virtual bool IsInGracePeriod() const = 0;                   // after the first start, or after any ad
    virtual bool IsInCooldown() const = 0;                      // after the last interstitial
    virtual bool CheckDailyCap(InterstitialBreaks moment) = 0;  // one more is allowed; a new day's count begins here
    virtual void IncrementDailyAdCounter(InterstitialBreaks moment) = 0;
    virtual void SetLastSawInterstitialAdAt(std::int64_t time) = 0;
    virtual void WriteProgress(const std::string& requester) = 0;  // soon, and also without a connection

    virtual bool HasAdService() const = 0;
    virtual void ShowInterstitial(const std::string& placementId, Ref<IInterstitialListener> listener) = 0;
    virtual void RequestInterstitialAd() = 0;  // loads the next one
};

// The ad that may follow a level that the player has won and leaves for the home screen.  It also shows, counts and
// reports those of the home screen itself, which they may outlast.
class TransitionInterstitial : public IInterstitialListener {
public:
    Ref<IInterstitialAds> ads;  // none: no ad ever follows

    bool ShouldShowTransitionInterstitial(const std::string& currentScenePath, const std::string& targetScenePath);
    void TryShowTransitionInterstitial();
    void ShowAd(InterstitialBreaks moment);  // whatever the rules say

private:
    bool ShouldShowAd(const IInterstitialAds::Segment& segment);
    void OnShow(const AdImpressionData& impression) override;
    void OnShowFailed() override;
    void OnAdClicked(const std::string& placementId, const std::string& providerName) override;
    void OnAdClosed(const std::string& placementId, const std::string& providerName) override;
};
