#pragma once
#include "packages/services/ServiceManager.h"

ENUM(IronSourceEventType, RewardedAdOpened, RewardedAdClicked, RewardedAdClosed, RewardedAdRewarded,
     RewardedAdShowFailed, InterstitialAdReady, InterstitialAdLoadFailed, InterstitialAdClicked,
     InterstitialAdShowFailed, InterstitialAdClosed, ImpressionDataReady);

struct IronSourceProviderEvent {
    IronSourceEventType eventType;
    std::string placementName = {};
    int errorCode = 0;
    Json impressionData = {};  // by the names that analytics use
};

// What the game uses of the ad network's library.  It loads rewarded ads by itself.
class IIronSource : public IService {
public:
    using OnEvent = std::function<void(IronSourceProviderEvent event)>;  // called on the library's own threads
    virtual void Init(const std::string& appKey, OnEvent onEvent) = 0;
    virtual void SetUserId(const std::string& playerId) = 0;
    virtual void SetConsent(bool hasConsent) = 0;
    virtual void LaunchTestSuite() = 0;

    virtual bool IsRewardedVideoAvailable() const = 0;
    virtual void ShowRewardedVideo(const std::string& placementName) = 0;
    virtual void LoadInterstitial() = 0;
    virtual void ShowInterstitial(const std::string& placementName) = 0;
};
