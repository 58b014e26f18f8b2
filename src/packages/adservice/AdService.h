/*
 * The game's entry to rewarded ads and interstitials, which hides the network's ids from its
 * callers. It holds little state of its own: whether something is loading or showing is asked of
 * the provider each time. Initialise hands the ad ids to the network, and HandleUpdate must keep
 * running so that the provider can deliver what it has queued.
 */
#pragma once
#include "AdPlacementsProvider.h"
#include "AdProvider.h"
#include "packages/ConnectivityService/ConnectivityService.h"

// Shows the ads of one network under the game's own placements.
class AdService : public IService {
public:
    // The three objects are kept by reference and have to outlive the service.
    AdService(AdProvider& adProvider, AdPlacementsProvider& adPlacementsProvider, ConnectivityService& connectivity);
    AdFailure Initialise();

    // ---- Rewarded ads.  The events carry the placement that the network's id belongs to ----
    Event<std::string, const AdImpressionData&> onShow;
    // onUnavailable comes from the network, and also from TryRequestAndShow when a self-loading
    // network has no ad ready.
    Event<std::string, AdFailure> onShowFailure, onUnavailable;
    Event<std::string> onAvailable, onClick, onNotMappedPlacement;
    Event<std::string, bool> onCompletion;  // whether it was watched to its reward

    using OnNoInternetConnection = std::function<void(const std::string& placement)>;
    // onNoInternet is used just with a network that loads by itself; the other path does not check
    // the connection.
    AdFailure TryRequestAndShow(const std::string& placement, const OnNoInternetConnection& onNoInternet);
    bool IsAvailable(const std::string& placement) const;
    bool IsRequesting() const { return adProvider.IsRequesting(); }
    bool IsShowing() const { return adProvider.IsShowing(); }

    // ---- Interstitials ----
    void RequestInterstitialAd(AdProvider::Callback onAvailable, AdProvider::Callback onFailed);
    // It turns false when a show is handed to the network, since each load serves one show; the
    // next needs a new request.
    bool IsInterstitialLoadedOrLoading() const {
        return adProvider.IsInterstitialRequested() || adProvider.CurrentlyRequestingInterstitial();
    }
    void ShowInterstitial(const std::string& placement, InterstitialCallbacks callbacks);

    void SetUserId(const std::string& playerId) { adProvider.SetUserId(playerId); }
    void SetGdprConsent(bool hasConsent) { adProvider.SetGdprConsent(hasConsent); }
    void ShowTestSuite() { adProvider.ShowTestSuite(); }
    std::string ProviderString() const { return adProvider.ProviderName(); }
    void HandleUpdate(float elapsedSeconds) override { adProvider.Update(elapsedSeconds); }

    bool EnableDebug = false;  // failures are logged

private:
    // Details are added to the log text and do not change the result.
    AdFailure Report(AdFailure failure, const std::string& details = "") const;
    void ShowLoadedAd(const std::string& placement, const OnNoInternetConnection& onNoInternet);
    AdFailure RequestOrShow(const std::string& placement);
    std::string PlacementOf(const std::string& adId) const { return placements.GetPlacementIdFromAdId(adId); }

    AdProvider& adProvider;
    AdPlacementsProvider& placements;
    ConnectivityService& connectivity;
    bool isInitialised = false;
};
