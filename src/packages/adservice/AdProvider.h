#pragma once
#include "AdImpressionData.h"

ENUM(AdFailure, None, PlacementShowFailure, PlacementUnavailable, InitialisingWhenInitialised, RequestWhenAvailable,
     RequestWhenAlreadyRequesting, ShowWhenUnavailable, ShowWhenAlreadyShowing, RequestAndShowWrongState, Unknown,
     NoInternetConnection, ReachedPlacementLimitPerPace, ReachedDailyCapPerSession, AuctionError, RequestTimeout,
     RequestWhenAlreadyShowing);

// How the show of one interstitial goes on.  Any of them may be empty.
struct InterstitialCallbacks {
    std::function<void(const AdImpressionData& impression)> onShow;
    std::function<void()> onShowFailed;
    std::function<void(const std::string& placement, const std::string& providerName)> onClicked, onClosed;
};

// An ad network.  It knows the ads by ids of its own, and tells everything on the main thread.  Rewarded ads answer
// through the events.  Of interstitials it loads one at a time, and each load serves one show.
class AdProvider : public Tracked {
public:
    Event<std::string, const AdImpressionData&> onShow;
    Event<std::string, AdFailure> onShowFailure, onUnavailable;
    Event<std::string> onAvailable, onClick;
    Event<std::string, bool> onCompletion;  // whether it was watched to its reward

    virtual std::string ProviderName() const = 0;
    virtual void Initialise(const std::vector<std::string>& adIds) = 0;
    virtual void OnPlacementsUpdate(const std::vector<std::string>&) {}
    virtual void Update(float) {}
    virtual void SetUserId(const std::string&) {}
    virtual void SetGdprConsent(bool) {}
    virtual void ShowTestSuite() {}

    // ---- Rewarded ads ----
    virtual bool HasProgressiveLoading() const { return true; }  // it loads them by itself
    virtual void RequestAd(const std::string&) {}
    virtual bool CheckAndShowAd(const std::string&) { return false; }  // whether there was one to show
    virtual void RequestAndShowAd(const std::string& adId) = 0;
    virtual bool IsAvailable(const std::string& adId) const = 0;
    virtual bool IsRequesting() const { return false; }
    virtual bool IsShowing() const { return false; }

    // ---- Interstitials ----
    using Callback = std::function<void()>;
    void RequestInterstitialAd(Callback onAvailable, Callback onFailed);
    void ShowInterstitialAd(const std::string& adId, InterstitialCallbacks callbacks);
    bool IsInterstitialRequested() const { return isInterstitialRequested; }  // one is loaded, and may be shown
    bool CurrentlyRequestingInterstitial() const { return isRequestingInterstitial; }

protected:
    virtual void LoadInterstitial() = 0;  // ends with EndInterstitialRequest
    virtual void ShowInterstitial(const std::string& adId) = 0;
    void EndInterstitialRequest(bool hasFill);

    bool isInterstitialRequested = false;
    InterstitialCallbacks interstitial;  // of the show under way

private:
    bool isRequestingInterstitial = false, isNoFillForLastRequest = false;
    Callback onInterstitialAvailable, onRequestInterstitialFailed;
};

void CallIfAny(const auto& callback, const auto&... arguments) {
    if (callback) callback(arguments...);
}
