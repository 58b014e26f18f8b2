/*
 * Simulates an ad network inside the game: a show hands showPage an ad with callbacks, and what
 * happens on that page comes back as events from a worker thread. Show is the common path of
 * rewarded ads and interstitials, and OnClosed ends what it began. isShowing refuses a second show
 * while one is open, and isLoading makes rewarded ads unavailable until the next one has loaded.
 */
#include "TestAdNetwork.h"

using enum IronSourceEventType;

static constexpr int errorOfNoFill = 509;

// One worker task delivers the whole list, so its order holds. The task owns copies of the
// callback and the events, and does not touch this object.
void TestAdNetwork::Raise(Events events) const {
    (void)RunOnWorker([onEvent = onEvent, events = std::move(events)] {
        for (const IronSourceProviderEvent& event : events) onEvent(event);
    });
}

static Json ImpressionOf(const std::string& placementName, bool isRewarded) {
    return {{"placement_name", placementName},
            {"ad_provider", "test"},
            {"placement_type", isRewarded ? "rewarded_video" : "interstitial"},
            {"price", 0.01}};
}

void TestAdNetwork::ShowRewardedVideo(const std::string& placementName) { Show(placementName, /*isRewarded=*/true); }

void TestAdNetwork::ShowInterstitial(const std::string& placementName) { Show(placementName, /*isRewarded=*/false); }

void TestAdNetwork::Show(const std::string& placementName, bool isRewarded) {
    // These refusals all carry the same error code, even when the reason is an ad that is still
    // open.
    if (!showPage || !hasFill || failsToShow || isShowing)
        return Raise({{isRewarded ? RewardedAdShowFailed : InterstitialAdShowFailed, placementName, errorOfNoFill}});
    isShowing = true;
    ++shown;
    Events opened = {{ImpressionDataReady, placementName, 0, ImpressionOf(placementName, isRewarded)}};
    if (isRewarded) opened.insert(opened.begin(), {RewardedAdOpened, placementName});
    Raise(opened);
    showPage({.isRewarded = isRewarded,
              .onClicked =
                  [self = Ref(this), placementName, isRewarded] {
                      if (self) self->Raise({{isRewarded ? RewardedAdClicked : InterstitialAdClicked, placementName}});
                  },
              .onClosed =
                  [self = Ref(this), placementName, isRewarded](bool isWatched) {
                      if (self) self->OnClosed(placementName, isRewarded, isWatched);
                  }});
}

void TestAdNetwork::OnClosed(const std::string& placementName, bool isRewarded, bool isWatched) {
    isShowing = false;
    if (!isRewarded) return Raise({{InterstitialAdClosed, placementName}});
    Events events = {{RewardedAdClosed, placementName}};
    // The reward goes in front of the close, so a listener already knows of it when the ad closes.
    if (isWatched) events.insert(events.begin(), {RewardedAdRewarded, placementName});
    Raise(events);
    (void)LoadNextRewardedVideo();
}

Task<> TestAdNetwork::LoadNextRewardedVideo() {
    isLoading = true;
    co_await Seconds(secondsToLoad);
    isLoading = false;
}

void TestAdNetwork::LoadInterstitial() { (void)EndLoadingInterstitial(); }

Task<> TestAdNetwork::EndLoadingInterstitial() {
    co_await Seconds(secondsToLoad);
    // hasFill is read after the wait, so a change made while the ad loads still counts.
    Raise({{hasFill ? InterstitialAdReady : InterstitialAdLoadFailed}});
}
