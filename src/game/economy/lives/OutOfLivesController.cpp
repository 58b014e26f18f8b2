/*
 * Draws the lives panel from a snapshot of the mode, the lives, the gifts and the refill price.
 * Update takes a new snapshot and redraws only if it differs from `shown`; Refresh redraws
 * regardless. Show stores the snapshot, switches the views, then sets up the offers and the
 * timers.
 */
#include "OutOfLivesController.h"

#include "GiftController.h"
#include "PlayerLivesController.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/time/TimerLabel.h"
#include "game/menu/MenuServices.h"

// Update compares just these values, so anything else the panel displays needs a place here or an
// explicit Refresh.
OutOfLivesController::Shown OutOfLivesController::ReadState() {
    const PlayerLivesController& lives = *MenuServices::Current().lives.As<PlayerLivesController>();
    return {lives.GetLivesState(), lives.Lives(), MenuServices::Current().gifts.As<GiftController>()->GiftCount(),
            lives.LivesSettings().livesRefillCost};
}

void OutOfLivesController::Update(float) {
    // `shown` is empty at first, which differs from any state, so the first Update draws the
    // panel.
    if (shown != ReadState()) Refresh();
}

void OutOfLivesController::Refresh() { Show(ReadState()); }

void OutOfLivesController::ShowSample() {
    // Stops Update, which would replace the sample with the real state.
    SetEnabled(false);
    Show({PlayerLivesMode::Empty, 0, 3, ReadState().refillCost});
    // ShowOffers goes by the real inbox and may have hidden this button, so it is switched on
    // afterwards.
    inboxLives->SetActive(true);
}

void OutOfLivesController::Show(const Shown& state) {
    // Stored first, because ShowOffers reads the gift count from it.
    shown = state;
    const bool isInfinite = shown->mode == PlayerLivesMode::Infinite, isFull = IsFull(shown->mode);
    for (auto& part : notFullView) part->SetActive(!isFull);
    // Unlimited lives are left out here, so that this view and the unlimited one never show
    // together.
    for (auto& part : fullView) part->SetActive(isFull && !isInfinite);
    for (auto& part : unlimitedView) part->SetActive(isInfinite);
    livesNumber->text = isInfinite ? "∞" : LocalisationUtils::GetLocalisedDouble(shown->lives);
    refillCost->LocaliseWithKey(refillLocKey, {LocalisationUtils::GetLocalisedDouble(shown->refillCost)});
    ShowOffers(!isFull);
    StartTimers();
}

// A life in the inbox comes before an ad.
void OutOfLivesController::ShowOffers(bool areNeeded) {
    const bool hasGift = MenuServices::Current().gifts.As<GiftController>()->HasGiftedLife();
    inboxLives->SetActive(areNeeded && hasGift);
    inboxLivesLabel->LocaliseWithKey(inboxLivesLocKey, {shown->gifts});
    // The ad is requested last, only when lives are needed and no gift is there. Its availability
    // is not part of the snapshot, which is why LivesPopup calls Refresh after an unpaid ad.
    adLives->SetActive(areNeeded && !hasGift && MenuServices::Current().RequestAdIfAvailable(AdPlacements::ExtraLife));
}

void OutOfLivesController::StartTimers() {
    Ref<PlayerLivesController> lives = MenuServices::Current().lives.As<PlayerLivesController>();
    // With the last check at 1000, 1800 seconds per life and the time at 2500, 300 seconds remain.
    // An overdue life shows 0 instead of a negative time.
    auto untilNextLife = [lives]() -> Duration {
        return std::chrono::seconds(
            std::max<std::int64_t>(lives->GetTimeOfNextLifeAward() - TimeUtils::GetUtcNow(), 0));
    };
    timeUntilNextLife->SetupTimer(untilNextLife, TimeFormatType::CompactMinuteSecond, "");
    timeUntilEndOfInfiniteLives->SetupTimer([lives] { return lives->InfiniteLivesTimeRemaining(); },
                                            TimeFormatType::LongHourMinuteSecond, "");
}

// Only the two text keys may be left out.
void OutOfLivesController::Describe(Fields& fields) {
    fields("livesNumber", livesNumber).Required();
    fields("refillCost", refillCost).Required();
    fields("refillLocKey", refillLocKey);
    fields("timeUntilNextLife", timeUntilNextLife).Required();
    fields("timeUntilEndOfInfiniteLives", timeUntilEndOfInfiniteLives).Required();
    fields("notFullView", notFullView).Required();
    fields("fullView", fullView).Required();
    fields("unlimitedView", unlimitedView).Required();
    fields("inboxLives", inboxLives).Required();
    fields("inboxLivesLabel", inboxLivesLabel).Required();
    fields("inboxLivesLocKey", inboxLivesLocKey);
    fields("adLives", adLives).Required();
}
