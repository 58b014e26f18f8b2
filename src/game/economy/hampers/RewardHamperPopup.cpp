/*
 * Leads the player through a hamper, from the intro over opening it and an optional ad to the
 * claim, and closes once the last item has landed. Present and Show may come in either order, and
 * whichever comes second calls Begin. The state decides what a tap does, and Enter swaps the
 * running routine for that of the new state. Show may enter a state again after the popup was
 * hidden, so the routines have to bear a restart; the claim that pays the reward runs outside
 * them, in Open.
 */
#include "RewardHamperPopup.h"

#include "engine/Engine.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"

static constexpr float secondsOfClaimFade = 0.2f;

void RewardHamperPopup::SetupReward(int id) {
    // Comes first because Present calls into the hamper, which a subclass may only create here.
    PrepareHamper();
    auto [baseReward, adReward] = RewardServices::Current().rewards->GetHamperReward(id, kind.adPlacement);
    // With no reward the popup still plays: the hamper opens empty, nothing is paid, and the claim
    // tap closes it.
    if (!baseReward) return Present({});
    const RewardType type = kind.paidAs.value_or(baseReward->type);
    Offered reward = {
        .base = *baseReward,
        .ad = adReward,
        .receipts = HamperContents::Receipts::OfDepotReward(*baseReward),
        .isStillThere = [stored = *baseReward] { return RewardServices::Current().rewards->IsInDepot(stored); },
        .claim = [stored = *baseReward, type] { return RewardServices::Current().rewards->Claim(stored, type); }};
    // Only the offered copy changes type, and the ad part is then paid under that type too. The
    // stored copies keep the type they came with from the depot.
    reward.base.type = type;
    Present(std::move(reward));
}

void RewardHamperPopup::Present(std::optional<Offered> reward) {
    offered = std::move(reward);
    if (offered && offered->isOnlyShown)
        hamper->SetupToShow(offered->base);
    else if (offered)
        (*hamper.*(offered->isBasePaid ? &Hamper::SetupPaid : &Hamper::Setup))(offered->base, offered->ad,
                                                                               offered->receipts);
    state = State::Intro;
    if (hasBeenShown) Begin();
}

void RewardHamperPopup::InitWithSpoofData() {
    PrepareHamper();
    // Marked as paid, so that opening it calls no claim and treats the sample as granted.
    Present(
        Offered{.base = {.items = {{.name = "Coin", .quantity = 500}, {.name = "PreGameBoostAreaBomb", .quantity = 1}},
                         .type = kind.type},
                .isBasePaid = true});
}

// Another popup may have hidden this one, which has stopped its routines.
void RewardHamperPopup::Show() {
    AbstractPopupController::Show();
    hasBeenShown = true;
    if (state == State::NotSetUp) return;
    // Begin runs once. After that a hidden popup starts its current state's routine anew; Closed
    // has none and just waits.
    if (!hasBegun)
        Begin();
    else if (running.IsEnded())
        Enter(state);
}

void RewardHamperPopup::Begin() {
    hasBegun = true;
    if (!kind.funnelStep.empty()) TellFunnel(kind.funnelStep);
    OnFirstShow();
    if (kind.offersAd && (kind.alwaysRequestsAd || hamper->HasExtraRewards()))
        RewardServices::Current().menu.RequestAdIfAvailable(kind.adPlacement);
    Enter(State::Intro);
}

void RewardHamperPopup::TellFunnel(const std::string& step) {
    Player& player = *RewardServices::Current().menu.player;
    const int level = player.ReachedLevel();
    player.TryFireFTUEAnalytic(fmt::format("Level{}{}", level, step), level);
}

bool RewardHamperPopup::BringsAvatar() const {
    return offered && std::ranges::any_of(offered->base.items, [](const RewardPayout& payout) {
               return payout.name == ItemCurrencyId::Avatar;
           });
}

void RewardHamperPopup::Enter(State next) {
    static const std::map<State, Routine (RewardHamperPopup::*)()> routines = {
        {State::Intro, &RewardHamperPopup::RunIntro},
        {State::Opening, &RewardHamperPopup::SwitchToClaimView},
        {State::Opened, &RewardHamperPopup::AttractToAd},
        {State::Claiming, &RewardHamperPopup::FadeAndCollect}};
    // The old routine has to stop first, or it could still write its own next state over this one.
    running.Stop();
    state = next;
    if (auto found = routines.find(state); found != routines.end()) running = StartRoutine((this->*found->second)());
}

void RewardHamperPopup::OnInput() {
    if (IsClosing()) return;
    if (state == State::Closed)
        Open();
    else if (state == State::Opened)
        Claim();
}

// ---- Closed ----

Routine RewardHamperPopup::RunIntro() {
    co_await PlayIntro();
    unboxView->SetActive(true);
    // Set directly: Enter would stop the very routine that is running here.
    state = State::Closed;
}

Routine RewardHamperPopup::PlayIntro() {
    hamper->PlayAppearAnimation();
    co_return;
}

void RewardHamperPopup::Open() {
    // The reward may have been claimed elsewhere while the popup waited; then it closes without
    // paying.
    if (offered && offered->isStillThere && !offered->isStillThere()) return Close(false);
    // Leaving Closed before the claim runs keeps a second tap from opening the box again.
    Enter(State::Opening);
    isPaid = hamper->RevealRewards(offered ? offered->claim : nullptr);
    // GrantAdReward refuses until the base part is paid, so an unpaid hamper offers no ad.
    ShowAdButton(kind.offersAd && isPaid && hamper->HasExtraRewards());
    if (Animator && !revealAnimation.empty()) Animator->Play(revealAnimation);
    OnOpened();
    OnRevealRewards.Raise();
}

// Whoever claims has lost what the ad would add, so beside that offer a player who is still tapping has to pause first.
static Routine LookAtRewards(bool isAdOffered) {
    constexpr float secondsToLook = 1.25f, pause = AbstractPopupController::pauseBeforeCosts;
    // Without an ad this ends after 1.25 seconds. With one, a touch resets paused to 0, so tapping
    // until second 3 makes it end one pause after that.
    for (float looked = 0, paused = 0; looked < secondsToLook || (isAdOffered && paused < pause);) {
        co_await NextFrame();
        const Engine& engine = Engine::Current();
        looked += engine.delta;
        paused = engine.input.touches.empty() ? paused + engine.delta : 0;
    }
}

Routine RewardHamperPopup::SwitchToClaimView() {
    co_await FadeHamperPart(unboxView, 0);
    unboxView->SetActive(false);
    // By now Open has set the button, so it tells here whether an ad is offered.
    co_await LookAtRewards(extraRewardsButton->IsActiveSelf());
    claimView->alpha = 0;
    claimView->isInteractable = false;
    claimView->SetActive(true);
    co_await FadeHamperPart(claimView, 1);
    claimView->isInteractable = true;
    state = State::Opened;
    co_await AttractToAd();
}

// ---- Opened ----

void RewardHamperPopup::ShowAdButton(bool isShown) {
    extraRewardsButton->SetActive(isShown);
    claimButtonView->width = isShown ? claimButtonAdWidth : claimButtonNoAdWidth;
}

Routine RewardHamperPopup::AttractToAd() {
    co_await Seconds(0.2);
    while (extraRewardsButton->IsActiveSelf()) {
        if (watchAdAttractor) watchAdAttractor->Play(watchAdAttractAnimation);
        hamper->PlayPadlockShakeAnimation();
        co_await Seconds(watchAdAttractInterval);
    }
}

Task<> RewardHamperPopup::OnWatchAd() {
    if (state != State::Opened) co_return;
    Ref<RewardHamperPopup> self = this;
    // Stops the attract loop, and makes the popup ignore taps and a second press of the ad button.
    Enter(State::WatchingAd);
    bool isWatched = false;
    try {
        isWatched = co_await hamper->WatchAdForExtraRewards(kind.adPlacement);
    } catch (...) { LogError(std::current_exception(), "the ad of a hamper"); }
    if (!self) co_return;
    // After an ad that failed or was broken off, the button stays for another try.
    ShowAdButton(!isWatched);
    Enter(State::Opened);
}

// ---- Claiming ----

void RewardHamperPopup::Claim() {
    // Added before collecting starts, since OnComplete comes at once when nothing flies.
    hamper->OnComplete.Add(this, &RewardHamperPopup::OnHamperComplete);
    Enter(State::Claiming);
    if (isPaid) ReportClaim();
}

void RewardHamperPopup::ReportClaim() const {
    if (kind.analyticsContext.empty()) return;
    GiftClaimedSignal signal = {.Context = kind.analyticsContext,
                                .BonusGiftOffered = hamper->HasExtraRewards(),
                                .BonusGiftRedeemed = hamper->ExtraRewardsUnlocked()};
    const std::vector<RewardPayout> received = PayoutsReceived();
    // With 2 base payouts and 3 from a watched ad, 5 were received and 3 are reported.
    for (const RewardPayout& payout :
         received | std::views::take(offered->base.items.size() + 1))  // of an ad only the first
        signal.AddPayout(payout.name, payout.quantity);
    Fire(signal);
}

std::vector<RewardPayout> RewardHamperPopup::PayoutsReceived() const {
    if (!offered) return {};
    std::vector<RewardPayout> payouts = offered->base.items;
    if (hamper->ExtraRewardsUnlocked() && offered->ad)
        std::ranges::copy(offered->ad->items, std::back_inserter(payouts));
    return payouts;
}

Routine RewardHamperPopup::FadeAndCollect() {
    hamper->FadeOutBonusText();
    hamper->FadeOutConfetti();
    // The fades are gathered first and awaited together, so they run side by side.
    std::vector<Routine> fades;
    for (const Ref<SceneObject>& part : popupCanvasGroup) {
        part->isInteractable = false;
        fades.push_back(FadeHamperPart(part, 0, secondsOfClaimFade));
    }
    co_await WhenAll(fades);
    hamper->CollectReward();
}

void RewardHamperPopup::OnHamperComplete() {
    // A reward that was only shown, or refused, skips OnCollected; the popup closes in either
    // case.
    if (isPaid) Guard("a collected hamper", [&] { OnCollected(); });
    Close(false);
}

void RewardHamperPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    // Not required, because a subclass may create it in PrepareHamper.
    fields("hamper", hamper);
    fields("popupCanvasGroup", popupCanvasGroup).Required();
    fields("unboxView", unboxView).Required();
    fields("claimView", claimView).Required();
    fields("extraRewardsButton", extraRewardsButton).Required();
    fields("claimButtonView", claimButtonView).Required();
    fields("claimButtonAdWidth", claimButtonAdWidth);
    fields("claimButtonNoAdWidth", claimButtonNoAdWidth);
    fields("watchAdAttractor", watchAdAttractor);
    fields("watchAdAttractAnimation", watchAdAttractAnimation);
    fields("watchAdAttractInterval", watchAdAttractInterval);
    fields("revealAnimation", revealAnimation);
    fields.Operation("OnInput", &RewardHamperPopup::OnInput).Required();
    fields.Operation("OnWatchAd", &RewardHamperPopup::OnWatchAd).Required();
}
