/*
 * Runs the popup of a lost level, whose buttons raise OnRetry or OnLeave for the owner to act on.
 * Watching an ad is a third way: it ends in the same retry, with a boost added to the
 * configuration first.
 */
#include "LevelLostPopup.h"

#include "LevelServices.h"
#include "engine/Widgets.h"

void LevelLostPopup::Setup(int level, bool hasRetryAd) {
    title->LocaliseWithKey("Heading[LevelNumber]", {level});
    advertButton->Object().SetActive(hasRetryAd);
}

void LevelLostPopup::Show() {
    AbstractPopupController::Show();
    // The heart is optional; a popup without one skips the animation.
    if (!heart) return;
    bool isInfinite = Services().lives->GetLivesState() == PlayerLivesMode::Infinite;
    heart->SetTrigger(isInfinite ? "InfiniteLives" : "BreakHeart");
}

void LevelLostPopup::PrimaryButtonCallback() {
    // A popup that is closing ignores presses, so at most one choice is raised.
    if (IsClosing()) return;
    OnCloseButtonPressed();
    OnRetry.Raise();
}

void LevelLostPopup::SecondaryButtonCallback() {
    if (IsClosing()) return;
    OnCloseButtonPressed();
    OnLeave.Raise();
}

void LevelLostPopup::OnWatchAdButtonPressed() {
    // The exchange tests and sets the flag in one step, so a second press can't start a second ad.
    if (!IsClosing() && !std::exchange(isWatchingAd, true)) StartRoutine(WatchAd());
}

// Who has seen the ad begins the next attempt with a boost.
Routine LevelLostPopup::WatchAd() {
    bool isSeen = co_await Services().ads->TryShowAd("AdPlace_RetryWithBoost");
    isWatchingAd = false;
    // Asked again, because the popup may have been closed during the ad. The flag is already
    // cleared, so an ad that wasn't seen can be tried again.
    if (!isSeen || IsClosing()) co_return;
    LevelConfigurationDataProvider& levels = Services().levels;
    // The boost must be in place before the retry is raised below.
    levels.AdvertPreGameBoosts = {"PreGameBoostLineBomb"};
    levels.PreGameBoostsContext = PreGameBoostsContext::Retry;
    PrimaryButtonCallback();
}

void LevelLostPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title);
    fields("heart", heart);
    fields("advertButton", advertButton);
    fields.Operation("PrimaryButtonCallback", &LevelLostPopup::PrimaryButtonCallback);
    fields.Operation("SecondaryButtonCallback", &LevelLostPopup::SecondaryButtonCallback);
    fields.Operation("OnWatchAdButtonPressed", &LevelLostPopup::OnWatchAdButtonPressed);
}
