/*
 * Plays a network with timers in place of real ads. A rewarded ad goes from requesting to
 * available to showing, and the flags for these are shared by all ad ids, so a request for one ad
 * affects the others. Interstitials follow the outcomes set by the tester.
 */
#include "EditorAdProvider.h"

// ---- Rewarded ads ----

Task<> EditorAdProvider::Request(std::string adId) {
    isAvailable = isShowing = false;
    isRequesting = true;
    co_await Seconds(secondsOfRequest);
    isAvailable = true;
    isRequesting = false;
    onAvailable.Raise(adId);
}

bool EditorAdProvider::CheckAndShowAd(const std::string& adId) {
    if (!isAvailable) return false;
    (void)FakeShowAd(adId);
    return true;
}

// The id is taken by value because the coroutine may outlive the caller's string.
Task<> EditorAdProvider::FakeShowAd(std::string adId) {
    isAvailable = false;
    isShowing = true;
    co_await Seconds(secondsUntilShown);
    isShowing = false;
    onShow.Raise(adId, {.NetworkInstanceId = "Dummy Network Instance ID"});
}

// By the two delays, onAvailable comes after 3 seconds and onShow after 5.
Task<> EditorAdProvider::RequestAndShow(std::string adId) {
    co_await Request(adId);
    co_await FakeShowAd(adId);
}

// ---- Interstitials ----

void EditorAdProvider::LoadInterstitial() {
    isInterstitialRequested = true;  // it may be shown as soon as it is asked for
    if (secondsOfInterstitialRequest > 0)
        (void)EndRequestLater();
    else
        EndInterstitialRequest(AvailableAdForRequest);
}

Task<> EditorAdProvider::EndRequestLater() {
    co_await Seconds(secondsOfInterstitialRequest);
    EndInterstitialRequest(AvailableAdForRequest);
}

void EditorAdProvider::ShowInterstitial(const std::string& adId) {
    // Kept for CloseInterstitialAd, which the tester calls to end the show.
    placementId = adId;
    // An error wins over a click; a click is told before the impression.
    if (WasProviderErrorOnInterstitialShow) return CallIfAny(interstitial.onShowFailed);
    if (PlayerClickedOnInterstitial) CallIfAny(interstitial.onClicked, adId, Name);
    AdImpressionData impression = {.ProviderPlacementId = adId};
    impression.Details = {
        {"provider_placement_id", adId}, {"provider_impression_id", impressions[adId]}, {"provider_name", Name}};
    CallIfAny(interstitial.onShow, impression);
}
