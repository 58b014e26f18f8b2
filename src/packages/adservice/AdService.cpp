/*
 * Stands between the game, which speaks of placements, and an ad network, which speaks of its own
 * ad ids. Calls going down have the placement turned into an ad id; events coming up have the id
 * turned back before they are raised again. Rewarded ads take one of two paths, depending on
 * whether the network loads them by itself, and answer through events. An interstitial answers
 * through the callbacks given for its show, which are wrapped to carry the placement.
 */
#include "AdService.h"

AdService::AdService(AdProvider& adProvider, AdPlacementsProvider& placements, ConnectivityService& connectivity)
    : adProvider(adProvider),
      placements(placements),
      connectivity(connectivity) {
    // This goes straight to the network, without translation, since the list already holds the
    // network's ids.
    placements.OnPlacementsUpdate.Add(&adProvider, &AdProvider::OnPlacementsUpdate);
    adProvider.onShow.Add(this, [this](std::string adId, const AdImpressionData& data) {
        // The provider's data is const and may reach other listeners, so the placement is set on a
        // copy.
        AdImpressionData impression = data;
        impression.SetGamePlacementId(PlacementOf(adId));
        onShow.Raise(impression.GamePlacementId, impression);
    });
    adProvider.onShowFailure.Add(
        this, [this](std::string adId, AdFailure failure) { onShowFailure.Raise(PlacementOf(adId), Report(failure)); });
    // Whatever reason the network gives is replaced: listeners get PlacementUnavailable.
    adProvider.onUnavailable.Add(this, [this](std::string adId, AdFailure) {
        onUnavailable.Raise(PlacementOf(adId), Report(AdFailure::PlacementUnavailable));
    });
    adProvider.onAvailable.Add(this, [this](std::string adId) { onAvailable.Raise(PlacementOf(adId)); });
    adProvider.onClick.Add(this, [this](std::string adId) { onClick.Raise(PlacementOf(adId)); });
    adProvider.onCompletion.Add(
        this, [this](std::string adId, bool isRewarded) { onCompletion.Raise(PlacementOf(adId), isRewarded); });
}

// The network receives the ids known at this moment; later changes reach it through
// OnPlacementsUpdate. A repeated call is refused before it gets to the network.
AdFailure AdService::Initialise() {
    if (isInitialised) return Report(AdFailure::InitialisingWhenInitialised);
    adProvider.Initialise(placements.GetAdIdsArray());
    isInitialised = true;
    return AdFailure::None;
}

// ---- Rewarded ads ----

bool AdService::IsAvailable(const std::string& placement) const {
    return adProvider.IsAvailable(placements.GetAdIdFromPlacementId(placement));
}

// With a network that loads by itself the result is None even if nothing could be shown; the
// callback or an event tells what went wrong. Otherwise a wrong state comes back as the result.
AdFailure AdService::TryRequestAndShow(const std::string& placement, const OnNoInternetConnection& onNoInternet) {
    if (!adProvider.HasProgressiveLoading()) return RequestOrShow(placement);
    ShowLoadedAd(placement, onNoInternet);
    return AdFailure::None;
}

void AdService::ShowLoadedAd(const std::string& placement, const OnNoInternetConnection& onNoInternet) {
    // The order decides who is told: offline, just the callback runs, even for a placement without
    // an ad id. The events for a missing id or a missing ad come after that.
    if (!connectivity.ConnectionStatus()) return CallIfAny(onNoInternet, placement);
    const std::string adId = placements.GetAdIdFromPlacementId(placement);
    if (adId.empty()) return onNotMappedPlacement.Raise(placement);
    if (!adProvider.IsAvailable(adId)) return onUnavailable.Raise(placement, AdFailure::ShowWhenUnavailable);
    adProvider.RequestAndShowAd(adId);
}

AdFailure AdService::RequestOrShow(const std::string& placement) {
    const std::string adId = placements.GetAdIdFromPlacementId(placement);
    const bool isAvailable = adProvider.IsAvailable(adId);
    // A request or show under way belongs to the network as a whole, so it blocks other placements
    // too.
    if (IsRequesting() || IsShowing())
        return Report(
            AdFailure::RequestAndShowWrongState,
            fmt::format("IsAvailable: {}, IsRequesting: {}, IsShowing: {}", isAvailable, IsRequesting(), IsShowing()));
    // A loaded ad is shown right away; without one, the network is asked to load it and show it
    // when it comes.
    if (isAvailable)
        adProvider.CheckAndShowAd(adId);
    else
        adProvider.RequestAndShowAd(adId);
    return AdFailure::None;
}

// ---- Interstitials ----

void AdService::RequestInterstitialAd(AdProvider::Callback onAvailable, AdProvider::Callback onFailed) {
    adProvider.RequestInterstitialAd(std::move(onAvailable), std::move(onFailed));
}

void AdService::ShowInterstitial(const std::string& placement, InterstitialCallbacks callbacks) {
    // Both refusals here happen before the provider is called, so a loaded ad is not used up by a
    // placement without an id.
    if (!adProvider.IsInterstitialRequested()) return CallIfAny(callbacks.onShowFailed);
    const std::string adId = placements.GetAdIdFromPlacementId(placement);
    if (adId.empty()) return CallIfAny(callbacks.onShowFailed);
    // Nothing but this show uses that id meanwhile, so all that it reports belongs to the placement.
    InterstitialCallbacks translated = {
        .onShow =
            [placement, onShow = callbacks.onShow](AdImpressionData impression) {
                // The lambda takes the impression by value so that it can write the placement into
                // its own copy. Placement and callbacks are captured by value as well, because
                // they are needed after this method has returned.
                impression.SetGamePlacementId(placement);
                CallIfAny(onShow, impression);
            },
        .onShowFailed = callbacks.onShowFailed,
        .onClicked =
            [placement, onClicked = callbacks.onClicked](const std::string&, const std::string& provider) {
                // The network's id, left unnamed in the parameters, gives way to the placement;
                // the provider's name is passed on.
                CallIfAny(onClicked, placement, provider);
            },
        .onClosed = [placement, onClosed = callbacks.onClosed](
                        const std::string&, const std::string& provider) { CallIfAny(onClosed, placement, provider); }};
    adProvider.ShowInterstitialAd(adId, std::move(translated));
}

// ---- Reports ----

AdFailure AdService::Report(AdFailure failure, const std::string& details) const {
    using enum AdFailure;
    static const std::map<AdFailure, std::pair<LogLevel, std::string>> texts = {
        {PlacementShowFailure,
         {LogLevel::Error, "An error arose when showing a rewarded ad from placement with placementId"}},
        {PlacementUnavailable, {LogLevel::Warn, "A rewarded ad from placement with placementId became unavailable."}},
        {InitialisingWhenInitialised, {LogLevel::Error, "Initialising ad provider when it is already initialised."}},
        {RequestWhenAvailable, {LogLevel::Warn, "Attempting to request ad when it is available."}},
        {RequestWhenAlreadyRequesting,
         {LogLevel::Warn, "Attempting to request ad when it is already being requested."}},
        {ShowWhenUnavailable, {LogLevel::Warn, "Attempting to show ad when it is not available."}},
        {ShowWhenAlreadyShowing, {LogLevel::Warn, "Attempting to show ad when it is already showing."}},
        {RequestAndShowWrongState,
         {LogLevel::Warn, "Trying to schedule request and show ad while in a wrong state. "}}};
    // A failure without a text, such as AuctionError, passes through unlogged. The value is
    // returned unchanged, so callers can report and return or raise it in one expression.
    if (auto found = texts.find(failure); EnableDebug && found != texts.end())
        Log(found->second.first, found->second.second + details);
    return failure;
}
