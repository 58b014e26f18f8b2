/*
 * Guards the single interstitial slot: a request made during another fails at once and leaves the
 * first one's callbacks alone. A show is refused while loading or after a load without an ad.
 */
#include "AdProvider.h"

void AdProvider::RequestInterstitialAd(Callback onAvailable, Callback onFailed) {
    if (isRequestingInterstitial) return CallIfAny(onFailed);
    onInterstitialAvailable = std::move(onAvailable);
    onRequestInterstitialFailed = std::move(onFailed);
    isNoFillForLastRequest = false;
    isRequestingInterstitial = true;
    LoadInterstitial();
}

// The flags change before the callback runs, so a callback that shows the ad at once is not turned
// away.
void AdProvider::EndInterstitialRequest(bool hasFill) {
    isRequestingInterstitial = false;
    isNoFillForLastRequest = !hasFill;
    if (hasFill) isInterstitialRequested = true;
    CallIfAny(hasFill ? onInterstitialAvailable : onRequestInterstitialFailed);
}

void AdProvider::ShowInterstitialAd(const std::string& adId, InterstitialCallbacks callbacks) {
    if (isNoFillForLastRequest || isRequestingInterstitial) return CallIfAny(callbacks.onShowFailed);
    interstitial = std::move(callbacks);
    isInterstitialRequested = false;
    ShowInterstitial(adId);
}
