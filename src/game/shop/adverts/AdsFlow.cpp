/*
 * Runs one rewarded ad from the request to the result. TryShowAd guards against overlap and hands
 * over to FindAndShowAd, which checks the network, the testers' skip and the player's permission,
 * then shows an ad that is ready or waits for one behind a popup. Listeners hear OnAdShown with
 * false when no ad was found and with true once one is on screen, and OnAdCompleted when a show or
 * a skip is over. A declined ad raises neither event.
 */
#include "AdsFlow.h"

#include "AdPopups.h"
#include "AdsDataModel.h"
#include "AdsInterstitialDataModel.h"
#include "AdsPlacementService.h"
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/framework/widgets/AudioMuteToggle.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

bool AdsFlow::IsAdAvailableForPlacement(const std::string& placement) const {
    return with.placements.IsAdAvailableForPlacement(placement);
}

std::string AdsFlow::InterstitialSegmentId() const { return with.placements.InterstitialSegmentId(); }

// The network loads its ads by itself, so there is nothing more to ask it for.
void AdsFlow::RequestAd(const std::string& placement, const std::string& context) {
    Fire(AdRequestedSignal{{adSignalProvider, context}});
    // ShopUserProperties takes its time of the last request from this event.
    OnAdRequested.Raise(placement, context);
}

Task<AdOutcome> AdsFlow::TryShowAd(std::string placement, std::string context) {
    // The exchange returns the old value, so a second call while one runs gets a default outcome
    // at once and leaves the flag to the first call. Exceptions are caught below so that the reset
    // is reached after a failure too; without it no later ad could start.
    if (std::exchange(isBusy, true)) co_return {};
    AdOutcome outcome;
    try {
        outcome = co_await FindAndShowAd(placement, context);
    } catch (...) { LogError(std::current_exception(), "an ad"); }
    isBusy = false;
    co_return outcome;
}

static void ExplainFailure(AdFailure failure) {
    if (failure == AdFailure::NoInternetConnection)
        CurrentScene().PopupManager->OpenAbove<AdNoConnectionPopup>();
    else
        CurrentScene().PopupManager->OpenAbove<AdErrorPopup>();
}

Task<AdOutcome> AdsFlow::FindAndShowAd(std::string placement, std::string context) {
    if (!with.connectivity.HasNetwork()) {
        TellThatNoneIsShown(placement, context, AdFailure::NoInternetConnection);
        co_return {};
    }
    if (ForceAdSkip && AreTestersToolsAllowed()) {
        // The skipped ad is still recorded as a watch, so it uses up one of the placement's daily
        // cap and starts its cool-down.
        with.player.Model<AdsDataModel>()->UpdatePlacementTime(placement, TimeUtils::GetUtcNow());
        TellThatOneIsOver(placement, context, /*isWatched=*/true);
        co_return {.isWatched = true};
    }
    if (!co_await with.askPermission(placement)) co_return {.wasDeclined = true};
    if (CanExecuteAdShow(placement) || co_await WaitForAd(placement, context))
        co_return {.isWatched = co_await ExecuteAdShow(placement, context)};
    TellThatNoneIsShown(placement, context, AdFailure::PlacementUnavailable);
    co_return {};
}

void AdsFlow::TellThatNoneIsShown(const std::string& placement, const std::string& context, AdFailure reason) {
    ExplainFailure(reason);
    OnAdShown.RaiseGuarded("a listener to ads", placement, context, false);
}

// Asks whether an ad is ready to play. The placement's cap, cool-down and player rules are not
// looked at here but in IsAdAvailableForPlacement.
bool AdsFlow::CanExecuteAdShow(const std::string& placement) const {
    return !ForceAdNotAvailable && with.connectivity.ConnectionStatus() && with.advertisements.IsAdAvailable(placement);
}

// ---- Waiting ----

Task<bool> AdsFlow::WaitForAd(std::string placement, std::string context) {
    const auto settings = with.settings.GetDataModelCopy<AdvertsSettingsModel>();
    const double start = MainLoop::Current().time;
    auto secondsWaited = [=] { return MainLoop::Current().time - start; };
    auto popup = CurrentScene().PopupManager->OpenAbove<AdCachePopup>(settings.AdLoadingCloseButtonDelay);
    RequestAd(placement, context);

    auto hasLeft = [&] { return !popup || popup->IsClosing(); };
    co_await CoroutineUtils::WaitForSecondsOrCondition(settings.AdLoadingAutoTimeOut,
                                                       [&] { return hasLeft() || CanExecuteAdShow(placement); });
    // The wait ends on leaving, on a ready ad or on the time limit, so the conditions are read
    // again to tell which it was. Leaving wins: if an ad gets ready just as the popup closes, the
    // result is false and "player_quit" is reported.
    const bool isFound = !hasLeft() && CanExecuteAdShow(placement);
    const char* outcome = hasLeft() ? "player_quit" : isFound ? "ad_available" : "timed_out";
    Fire(GenericEventSignal{"ad_requested",
                            {{"ad_placement", placement}, {"time_taken", secondsWaited()}, {"outcome", outcome}}});
    if (!hasLeft()) popup->Close(/*instant=*/true);
    co_return isFound;
}

// ---- Showing ----

Task<bool> AdsFlow::ExecuteAdShow(std::string placement, std::string context) {
    CountWatchedAd();
    // Muting happens in the callback, so the game keeps its sound until the ad service calls back.
    // The restore after the wait runs for an error outcome as well.
    const auto outcome = co_await with.advertisements.ShowAd(placement, [=, this](const AdImpressionData&) {
        with.sounds.MuteAllSoundsTemporarily();
        with.placements.OnRewardedAdShown();
        Fire(AdShownSignal{{adSignalProvider, context}});
        OnAdShown.RaiseGuarded("a listener to ads", placement, context, true);
    });
    with.sounds.RestoreAllTemporarilyMutedSounds();
    if (!outcome) ExplainFailure(outcome.error());
    const bool isWatched = outcome.value_or(false);
    TellThatOneIsOver(placement, context, isWatched);
    co_return isWatched;
}

void AdsFlow::TellThatOneIsOver(const std::string& placement, const std::string& context, bool isWatched) {
    with.player.Model<AdsInterstitialDataModel>()->lastSawAdAt = TimeUtils::GetUtcNow();
    if (isWatched) Fire(AdSeenSignal{{adSignalProvider, placement}});
    OnAdCompleted.RaiseGuarded("a listener to ads", placement, context, isWatched);
}

// An ad counts as watched when it starts.
void AdsFlow::CountWatchedAd() {
    const auto settings = with.settings.GetDataModelCopy<AdvertsSettingsModel>();
    auto behaviour = with.player.Model<PlayerBehaviour>();
    const int count = ++behaviour->AdsWatched;
    behaviour->AddAdWatchedTimeStampAndTrimStaleEntries(TimeUtils::GetUtcNow());
    // Only the ad that brings the count exactly to the threshold marks the player. With a
    // threshold of 5, the fourth ad returns early, the fifth sets the flag in the player's data
    // and fires the signal, and the sixth returns again.
    auto markWatcher = [&](bool& isWatcher, int threshold, bool isFirstWatcherSignal) {
        if (isWatcher || count != threshold) return;
        isWatcher = true;
        Fire(AdWatcherSignal{count, isFirstWatcherSignal});
    };
    markWatcher(behaviour->AdWatcher, settings.PlayerAdWatcherAdsThreshold, true);
    markWatcher(behaviour->AdWatcherExtended, settings.PlayerAdWatcherAdsThresholdExtended, false);
}
