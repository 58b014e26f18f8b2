/*
 * Turns the ad service's events into one awaited answer per rewarded ad, and into signals for the
 * rest of the game. ShowAd stores the show in current, and whichever event comes first finishes it
 * through End, which empties current again. Signals of availability and clicks are fired whether
 * or not a show is running.
 */
#include "STUAdvertisementService.h"

#include "AdsDataModel.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"

// The network names an ad by its own id.  Where two placements share one, it may report the other: there is only one
// show that it can mean.
STUAdvertisementService::STUAdvertisementService(AdService& adService, Player& player)
    : adService(adService),
      player(player) {
    adService.onShow.Add(this, &STUAdvertisementService::OnShow);
    adService.onShowFailure.Add(this, &STUAdvertisementService::OnFailure);
    // This event has two handlers: this one ends the running show, the one added below only fires
    // the signal.
    adService.onUnavailable.Add(this, &STUAdvertisementService::OnFailure);
    adService.onNotMappedPlacement.Add(this, [this] { End(std::unexpected(AdFailure::PlacementUnavailable)); });
    adService.onCompletion.Add(this, &STUAdvertisementService::OnCompletion);
    adService.onAvailable.Add(this, [](std::string placement) { Fire(AdAvailableSignal{{placement}}); });
    adService.onUnavailable.Add(this, [](std::string placement, AdFailure) { Fire(AdUnavailableSignal{{placement}}); });
    adService.onClick.Add(this, [](std::string placement) { Fire(AdClickedSignal{{adSignalProvider, placement}}); });
}

Task<STUAdvertisementService::Outcome> STUAdvertisementService::ShowAd(std::string placement, OnShown onShown) {
    // A second caller gets its failure at once, and the show that is running stays untouched.
    if (current) co_return std::unexpected(AdFailure::ShowWhenAlreadyShowing);
    current = {placement, std::move(onShown), {}};
    // The task is taken before the request, because a failure reported during that call empties
    // current.
    Task<Outcome> outcome = current->outcome.task;
    const AdFailure failure = adService.TryRequestAndShow(
        placement, [this](const std::string&) { End(std::unexpected(AdFailure::NoInternetConnection)); });
    if (failure != AdFailure::None) End(std::unexpected(failure));
    co_return co_await outcome;
}

void STUAdvertisementService::OnShow(std::string, const AdImpressionData& impression) {
    Fire(AdWatchedSignal{impression});
    if (current) CallIfAny(current->onShown, impression);
}

void STUAdvertisementService::OnCompletion(std::string, bool isRewarded) {
    if (current && isRewarded) {
        // The time is stored under the placement that was asked for, not under the one reported.
        player.Model<AdsDataModel>()->UpdatePlacementTime(current->placement, TimeUtils::GetUtcNow());
        player.RequestWriteProgressSaveDataToExternal("Ad Service", {.forceOfflineSave = true});
        Fire(AdReturnedSignal());
    }
    End(isRewarded);
}

void STUAdvertisementService::End(Outcome outcome) {
    // current is emptied before the outcome is finished, so whoever waits for it can start the
    // next show straight away. With no show running, this does nothing.
    if (auto ended = std::exchange(current, std::nullopt)) ended->outcome.Finish(outcome);
}
