/*
 * Shows a bought bank being broken in two taps and pays out the coins that were held back for it.
 * Setup takes the payouts, Tap drives the animation, and CollectCoins sends them off. Whatever is
 * still held when the popup is destroyed goes through ReleaseCoins instead, so the payouts leave
 * this popup by one of the two ways.
 */
#include "PiggyBankBreakPopup.h"

#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"

void PiggyBankBreakPopup::Setup(const Reward& heldBack, bool wasFull) {
    whole->picture = wasFull ? "piggy-bank-full" : "piggy-bank";
    cracked->picture = wasFull ? "piggy-bank-full-cracked" : "piggy-bank-cracked";
    payouts = heldBack.items;
    int total = 0;
    // The label shows the sum over the payouts, whatever their items are.
    for (const RewardPayout& payout : payouts) total += payout.quantity;
    coins->text = LocalisationUtils::GetLocalisedDouble(total);
}

void PiggyBankBreakPopup::Tap() {
    const double now = MainLoop::Current().time;
    // Taps are ignored while the popup is not at rest, after the second one, and within the
    // cooldown, so a quick double tap can't skip the crack.
    if (!IsAtRest() || taps == 2 || now < nextTap) return;
    nextTap = now + cooldownBetweenTaps;
    Animator->Play(++taps == 1 ? "Tap" : "Break");
}

// Home is where the next bank begins to fill.
static void GoToHomePage() {
    if (Ref<IHomeScreenContext> home = HomeServices::Current().screen)
        home->Pager().AutoScrollToTab(TabIconType::Home, /*force=*/true, IMenuPager::usualTimeScale,
                                      /*panning=*/false);
}

void PiggyBankBreakPopup::CollectCoins() {
    RewardPayoutCollectionHelper& helper = *RewardServices::Current().payouts;
    // The exchange leaves the list empty, so ReleaseCoins finds nothing to release a second time
    // when the popup is destroyed.
    auto flights = helper.FlightsOf(std::exchange(payouts, {}), {coinPayoutObject->Position()}, {});
    for (PayoutFlight& flight : flights) flight.isInstant = true;
    helper.Fly(flights, &GoToHomePage);
}

void PiggyBankBreakPopup::ReleaseCoins() {
    // On destruction the reward services may already have gone, so the helper is checked first.
    if (Ref<RewardPayoutCollectionHelper> helper = RewardServices::Current().payouts)
        helper->ReleasePayouts(std::exchange(payouts, {}));
}

void PiggyBankBreakPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("whole", whole).Required();
    fields("cracked", cracked).Required();
    fields("coins", coins).Required();
    fields("coinPayoutObject", coinPayoutObject).Required();
    fields("cooldownBetweenTaps", cooldownBetweenTaps);
    // These three are bound by name, so the strings must stay as the popup's content uses them.
    fields.Operation("Tap", &PiggyBankBreakPopup::Tap).Required();
    fields.Operation("CollectCoins", &PiggyBankBreakPopup::CollectCoins).Required();
    fields.Operation("FadePopup", &PiggyBankBreakPopup::FadePopup).Required();
}
