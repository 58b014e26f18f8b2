/*
 * Runs the end of a day's dish on the home page: a won or lost popup, the serving if the player
 * continues, then the reward. TryBeginCeremony and OnHomeIdle both hand a routine to the popup
 * manager, and both roads lead to Run. isInProgress keeps a second run out, and isServing carries
 * the player's choice from the popup to ServeDish and later ends it. The payment comes last.
 */
#include "DailyEventCeremony.h"

#include "DailyEventPopup.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/services/IDishCeremony.h"
#include "game/menu/steps/StepWaits.h"

// A playable event is one not yet completed, so this turns false once AwardReward has settled the
// day. With 0 seconds left the day already counts as over.
bool DailyEventCeremony::IsDue() const {
    return !isInProgress && event.IsEventPlayable() && event.GetCurrentEventSettings()
           && (event.DidCompleteObjective() || event.GetTimeRemainingForCurrentEvent() < 1);
}

bool DailyEventCeremony::TryBeginCeremony(const std::string& context) {
    if (!IsDue()) return false;
    CurrentScene().PopupManager->StartRoutine(Run(context));
    return true;
}

// The context is taken by value, so that the routine owns it while it waits. Run asks IsDue again,
// because another ceremony may have started in the meantime.
Routine DailyEventCeremony::RunByItself(std::string context) {
    if (!IsDue()) co_return;
    co_await UntilPlayerIsFree();
    co_await Run(std::move(context));
}

void DailyEventCeremony::OnHomeIdle() {
    if (IsDue()) CurrentScene().PopupManager->StartRoutine(RunByItself());
}

Routine DailyEventCeremony::Run(std::string context) {
    if (!IsDue()) co_return;
    const auto busy = HomeServices::Current().attention.Take("the end of the day's dish");
    // Clears the flag in its destructor, so this also happens when the routine is destroyed
    // halfway; otherwise IsDue would stay false. The initialiser sets isInProgress and binds the
    // reference to it in one go.
    struct Progress {
        ~Progress() { flag = false; }
        bool& flag;
    } progress{isInProgress = true};
    // With nothing collected there is neither popup nor serving, and the day is just closed.
    if (event.GetCollectedQuantity() > 0) {
        const bool isWon = event.DidCompleteObjective();
        if (context.empty()) context = isWon ? "AutoOpenedOnWon" : "AutoOpenedOnLost";
        auto popup = LoadScreen<DailyEventPopup>(DailyEventPopup::PopupPath);
        popup->Setup(event, isWon ? DailyEventLook::Won : DailyEventLook::Lost, context);
        // Cleared before the popup opens, so that closing it in any way but the continue button
        // skips the serving.
        isServing = false;
        popup->OnContinue.Add(this, [this] { isServing = true; });
        co_await OpenAndWait(popup);
        isServing &= event.HasDialogueToPlay(isWon);  // without a word from the mascot there is nothing to serve for
        if (isServing) co_await ServeDish();
    }
    AwardReward();
}

// Lasts until OnEventEndCeremonyComplete clears isServing. Without a place to serve at it returns
// at once, and Run goes on to the reward.
Routine DailyEventCeremony::ServeDish() {
    SceneObject& page = home.screen->Page();
    auto places = page.GetAll<IDishCeremony>();  // the backdrop that is shown has one
    if (places.empty()) co_return;
    auto dish =
        LoadScreen<DailyEventDish>(event.GetCurrentEventSettings()->dailyDishPrefab, &places[0]->DailyDishParent());
    dish->Setup(*event.GetCurrentEventSettings(), event.GetCompletionRatio());
    places[0]->StartDailyEventDish(event.DidCompleteObjective());
    while (isServing) co_await NextFrame();
    if (dish) dish->Object().Destroy();
}

void DailyEventCeremony::AwardReward() {
    // Must be read before CompleteEvent, which marks the event as completed and would leave this
    // null.
    const Recipe* recipe = event.DidCompleteObjective() && !event.IsEventCompleted() ? event.RecipeToWin() : nullptr;
    const std::vector<RewardPayout> paid = event.CompleteEvent();
    if (paid.empty()) return;
    EventRewardClaimedSignal claimed{"daily_event"};
    for (const RewardPayout& payout : paid) claimed.AddPayout(payout.name, payout.quantity);
    Fire(claimed);
    // Without a home page there is nothing to fly from, so the payouts are released at once.
    if (!home.screen) return payouts.ReleasePayouts(paid);
    auto flights = payouts.FlightsOf(paid, {home.screen->Page().Position()}, &home.screen->PlayButtonObject());
    for (PayoutFlight& flight : flights) flight.isGrouped = true;
    payouts.Fly(flights, nullptr);
    if (recipe) FlyRecipe(*recipe);
}

// Needs home.screen, which AwardReward has checked before it calls this.
void DailyEventCeremony::FlyRecipe(const Recipe& recipe) const {
    CurrentScene().CollectionManager->CollectItem({.type = "Recipe",
                                                   .end = ObjectIdentifier::Find("RecipeTabButton"),
                                                   .startPos = home.screen->Page().Position(),
                                                   .imagePath = recipe.PictureOfDish()});
}
