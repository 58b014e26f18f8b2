/*
 * Runs the popup that offers lives for coins, from the inbox or for an ad, and decides when it
 * closes by itself. The button handlers act only while IsInFront holds. A refill or a life taken
 * inside a level ends in CloseWithLives directly, while a watched ad only sets `closesWithALife`
 * and leaves the closing to Update. Update also notices lives that arrive in other ways, and Show
 * handles the return from the inbox. Listeners may destroy the popup, so a Ref to itself is
 * checked after such calls.
 */
#include "LivesPopup.h"

#include "ExtraLifeAd.h"
#include "GiftController.h"
#include "LivesInboxPopup.h"
#include "LivesServices.h"
#include "OutOfLivesController.h"
#include "PlayerLivesController.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/menu/MenuServices.h"

static PlayerLivesMode CurrentLivesState() {
    return MenuServices::Current().lives.As<PlayerLivesController>()->GetLivesState();
}

// Unlimited lives count as having some; a state that is not yet initialised counts as having none.
static bool HasLives(PlayerLivesMode mode) {
    return mode != PlayerLivesMode::Empty && mode != PlayerLivesMode::Uninitialised;
}

Ref<LivesPopup> LivesPopup::Create() {
    auto popup = LoadScreen<LivesPopup>(PopupPath);
    popup->SetupPopup();
    return popup;
}

void LivesPopup::SetupPopup() {
    ApplyDifficultyTheme(*this, Project().LivesServices->levelDifficulty());
    coinBalance.OnPressed.Add(this, &LivesPopup::LaunchShopWithoutLifePurchase);
    coinBalance.ShowIn(*this);
}

// With full lives there would be nothing to offer.
void LivesPopup::InitWithSpoofData() {
    SetupPopup();
    outOfLivesRoot->ShowSample();
}

void LivesPopup::Show() {
    // Back from the inbox with a life, it would only flash up before it closes.
    if (hasOpenedInbox && closesWithALife && HasLives(CurrentLivesState())) {
        Ref<LivesPopup> self = this;
        // This path skips the base Show altogether. The event comes before Close here, so the
        // popup must be checked again in between.
        OnLivesBecomeNotEmptyAction.Raise();
        if (self) Close(/*instant=*/true);
        return;
    }
    AbstractPopupController::Show();
    outOfLivesRoot->Refresh();
}

// `manager` is tested first because it can be empty; callers that pass this check may use it.
bool LivesPopup::IsInFront() const { return !IsClosing() && manager && manager->CurrentPopup().Get() == this; }

void LivesPopup::Update(float) {
    if (!IsInFront() || isWatchingAd) return;
    const PlayerLivesMode state = CurrentLivesState();
    // Remembers that the player was stopped by having no life. If `isInTheWay` is set and a heart
    // then grows back, the next Update closes the popup. Opened with 3 of 5 lives it stays, unless
    // the inbox was visited and the lives are now full.
    if (!HasLives(state))
        closesWithALife = isInTheWay;
    else if (closesWithALife || (hasOpenedInbox && IsFull(state)))
        CloseWithLives();
}

void LivesPopup::CloseWithLives() {
    Ref<LivesPopup> self = this;
    outOfLivesRoot->SetEnabled(false);  // it would change its height on the way out
    // Calls the base version on purpose: the override below could open a promotion, which is meant
    // for players who leave without a life.
    AbstractPopupController::OnCloseButtonPressed();
    if (self) OnLivesBecomeNotEmptyAction.Raise();
}

void LivesPopup::OnCloseButtonPressed() {
    const auto& createPromo = Project().LivesServices->createCrossPromoPopup;
    // Worked out before the popup closes, because IsInFront is false from then on. The promotion
    // needs all of it: the player wanted to play, has no life, and the optional slot returns a
    // popup.
    const bool isGivingUp = IsInFront() && isInTheWay && CurrentLivesState() == PlayerLivesMode::Empty;
    if (auto promo = isGivingUp && createPromo ? createPromo("OutOfLivesPopup") : nullptr) manager->Open(promo);
    AbstractPopupController::OnCloseButtonPressed();
}

// ---- For coins ----

void LivesPopup::LaunchShopForLives() {
    PlayerLivesController& lives = *MenuServices::Current().lives.As<PlayerLivesController>();
    // Full, unlimited or uninitialised lives end here, so an empty result from TryBuyRefill below
    // means that the purchase itself failed, and the shop opens instead.
    if (!IsInFront() || !lives.LivesValueIsBelowMaximum()) return;
    const std::optional<int> refilled = lives.TryBuyRefill();
    if (!refilled) {
        TriggerAnimation("TooFewCoins");
        return LaunchShopWithoutLifePurchase();
    }
    Fire(CurrencySpentSignal{lives.LivesSettings().livesRefillCost, "LivesPopup", "life_refill", *refilled,
                             Project().LivesServices->levelIndex()});
    PlaySoundEffect("ui/livesFull");
    CloseWithLives();
}

void LivesPopup::LaunchShopWithoutLifePurchase() {
    if (IsInFront()) MenuServices::Current().OpenShop("buy_lives_refill_out_of_coins", "Lives");
}

// ---- From the inbox ----

// A level has no counter for hearts to fly to, so there the first life is taken straight away.
void LivesPopup::OnInboxLifeButtonPressed() {
    if (!IsInFront()) return;
    if (IsOnHomeScreen()) return OpenLivesInbox();
    GiftController& gifts = *MenuServices::Current().gifts.As<GiftController>();
    const auto gift = gifts.GetFirstGiftedLife();
    // Any result but Paid leaves the popup open and the other offers usable.
    if (!gift || gifts.OpenGift(gift->GiftID, /*addToCurrencyBlock=*/false) != OpenGiftResult::Paid) return;
    PlaySoundEffect("ui/coinShop_heartCollect");
    CloseWithLives();
}

void LivesPopup::OpenLivesInbox() {
    // Never reset: from now on Show may skip the popup on its way back, and Update closes it once
    // the lives are full.
    hasOpenedInbox = true;
    auto inbox = LoadScreen<LivesInboxPopup>(LivesInboxPopup::PopupPath);
    // Leaving for the clan chat takes this popup out of the queue too, or it would reappear when
    // the inbox closes.
    inbox->OnGoingToSocialTab.Add(this, [this] { manager->RemoveFromQueue(this, /*invokeCallbacks=*/true); });
    manager->OpenAbove(inbox);
}

// ---- For an ad ----

// A task and not a routine, which would stop if the ad's own popup hid this one.
Task<> LivesPopup::OnWatchAdButtonPressed() {
    // The flag is set before the first suspension, so a second tap during the ad returns here. It
    // also keeps Update from closing the popup meanwhile.
    if (!IsInFront() || std::exchange(isWatchingAd, true)) co_return;
    Ref<LivesPopup> self = this;
    const LivesServices& services = *Project().LivesServices;
    bool isPaid = false;
    try {
        isPaid = co_await services.extraLifeAd->Watch(services.levelIndex());
    } catch (...) { LogError(std::current_exception(), "the ad for a life"); }
    // The popup may have been destroyed during the wait; no member may be touched before this
    // check.
    if (!self) co_return;
    isWatchingAd = false;
    if (isPaid)
        closesWithALife = true;
    else
        outOfLivesRoot->Refresh();  // there may be no further ad
}

void LivesPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    DescribeTheme(fields);
    coinBalance.Describe(fields);
    fields("outOfLivesRoot", outOfLivesRoot).Required();
    fields.Operation("LaunchShopForLives", &LivesPopup::LaunchShopForLives).Required();
    fields.Operation("OnInboxLifeButtonPressed", &LivesPopup::OnInboxLifeButtonPressed).Required();
    fields.Operation("OnWatchAdButtonPressed", &LivesPopup::OnWatchAdButtonPressed).Required();
}
