/*
 * Leads the player through up to three popups once the level is lost, and resumes the level as
 * soon as one offer is taken. Begin fetches the entries that the popups share; each refusal opens
 * the next popup, and the last one raises OnAllDeclined. Acceptance from any popup ends in
 * ContinueGameWithMoves, which takes the payment before it changes anything. The shop's offer
 * panel is a single object, moved from popup to popup, so it has to be taken back before the popup
 * that holds it closes.
 */
#include "PlayOnOffers.h"

#include "engine/Screen.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/level/Match3UIController.h"
#include "game/level/popups/OutOfMovesPopupView.h"
#include "game/level/popups/YouWillLosePopupView.h"
#include "game/menu/steps/StepWaits.h"

// Both presenters depend on optional services and may stay empty, which is why they are tested
// before use. After a purchase the panel's place in the current popup is switched off, whichever
// popup that is by then.
PlayOnOffers::PlayOnOffers(MatchGameSceneController& scene)
    : scene(scene),
      match(scene.Controller()),
      services(LevelServices::Current()) {
    if (services.offerPanels)
        offerPanelPresenter = services.offerPanels->CreateOfferPanelPresenter("Play-On Offer", scene.Object());
    if (offerPanelPresenter)
        offerPanelPresenter->PurchaseSuccess.Add(this, [this] {
            if (offerPanelRoot) offerPanelRoot->SetActive(false);
        });
    if (services.playOnMessages && services.playOnMessages->ContextualPlayOnMessagesEnabled())
        playOnMessagePresenter = services.playOnMessages->CreatePresenter(match.level.account);
}

void PlayOnOffers::Update() {
    if (offerPanelPresenter) offerPanelPresenter->Update();
}

// On the side map there is no warning, however close the win was.
bool PlayOnOffers::IsWorthAWarning() const {
    if (scene.Way() == WayOfPlaying::SideMap) return false;
    return (services.metaGame && services.metaGame->HasItemsToLose()) || IsNearlyWon();
}

bool PlayOnOffers::IsNearlyWon() const {
    const Level& level = match.level;
    auto [current, total] = GetCompletionRateForLevel(level.resolver->CurrentResolutionStage(), *level.content);
    // The total is tested first, so a level that reports nothing to complete is not divided by
    // zero and does not count as nearly won.
    return total > 0 && current / total >= services.playOns.SettingsModel.closeToWinningCompletionRate;
}

// ---- One after another ----

void PlayOnOffers::Begin() {
    playOnEntry = services.playOns.TryGetPlayOnEntry();
    // With no entry, or a match that cannot go on, the listeners hear of the refusal at once and
    // no popup opens.
    if (!playOnEntry || !match.CanPlayOn()) return OnAllDeclined.Raise();
    adPlayOnEntry = services.playOns.TryGetAdPlayOnEntry();
    ShowPlayOnPopup();
}

void PlayOnOffers::ShowPlayOnPopup() {
    services.RequestAdIfAvailable(AdPlacements::PlayOn);
    // A popup of the same kind that is still open is closed first, so that two do not stack up.
    if (auto earlier = CurrentScene().PopupManager->CurrentPopup().As<OutOfMovesPopupView>()) earlier->Close(true);
    auto view = LoadScreen<OutOfMovesPopupView>(OutOfMovesPopupView::PopupPath);
    // The offer is tried before Setup, because the view has to be told whether the panel will be
    // there.
    showOffer = offerPanelPresenter && offerPanelPresenter->TryShowOffer() == OfferPanelState::Shown;
    if (offerPanelPresenter) offerPanelPresenter->SetViewParent(*view->OfferPanelRoot(), true);
    view->Setup({playOnEntry, adPlayOnEntry, showOffer, &match.level.account});
    view->OnShopCallback.Add(this, [this] { services.OpenShop(contexts.shopOpening, contexts.shopPrefix); });
    view->OnNonPurchaseCallback.Add(this, &PlayOnOffers::TryShowLevelEndPopup);
    Sell(*view, {"PlayOnPopup", "play_on_out_of_coins", "PlayOn"});
}

void PlayOnOffers::TryShowLevelEndPopup() {
    TakeOfferPanelBack();
    // The state is read again, since the offer may have been bought or hidden while the first
    // popup was open.
    showOffer = offerPanelPresenter && offerPanelPresenter->PanelState() == OfferPanelState::Shown;
    if (!IsWorthAWarning()) return TryShowContextualPlayOnPopup();
    auto view = LoadScreen<YouWillLosePopupView>(YouWillLosePopupView::PopupPath);
    view->Setup({playOnEntry, adPlayOnEntry, showOffer, &match.level.account}, !services.HasInfiniteLives());
    // Sell sets offerPanelRoot before the popup opens, so by the end of the intro the panel moves
    // to this popup and not to the one before.
    view->OnIntroFinished.Add(this, &PlayOnOffers::HandOfferPanelOver);
    view->OnNonPurchaseCallback.Add(this, &PlayOnOffers::TryShowContextualPlayOnPopup);
    Sell(*view, {"LevelEndPopup", "are_you_sure_out_of_coins", "AreYouSure"});
}

// The last popup does not go through Sell: it reports acceptance and refusal by its own callbacks,
// and brings its own context for the spending.
void PlayOnOffers::TryShowContextualPlayOnPopup() {
    TakeOfferPanelBack();
    Ref<AbstractPopupController> view;
    if (playOnMessagePresenter && scene.Way() != WayOfPlaying::SideMap)
        view = playOnMessagePresenter->TryShowPopup(
            std::bind_front(&PlayOnOffers::PlayOnAccepted, this), [this] { OnAllDeclined.Raise(); }, showOffer);
    // The view is empty on the side map, without a presenter, or when the presenter has nothing to
    // show. Each of these counts as the final refusal.
    if (!view) {
        HideOffer();
        return OnAllDeclined.Raise();
    }
    // The presenter needs no test here, as a view can only have come from it.
    offerPanelRoot = playOnMessagePresenter->OfferPanelRoot();
    view->OnIntroFinished.Add(this, &PlayOnOffers::HandOfferPanelOver);
    view->OnPopupClosed.Add(this, &PlayOnOffers::HideOffer);
}

// ---- The shop's offer ----

void PlayOnOffers::HandOfferPanelOver() {
    if (offerPanelPresenter && offerPanelRoot) offerPanelPresenter->SetViewParent(*offerPanelRoot, false);
}

// Before its popup goes, and takes it along.
void PlayOnOffers::TakeOfferPanelBack() {
    if (offerPanelPresenter) offerPanelPresenter->SetDefaultViewParent();
}

void PlayOnOffers::HideOffer() {
    TakeOfferPanelBack();
    if (offerPanelPresenter) offerPanelPresenter->HideOffer();
}

// ---- Taking one ----

void PlayOnOffers::Sell(PlayOnPopup& view, const Contexts& newContexts) {
    popup = &view;
    contexts = newContexts;
    offerPanelRoot = view.OfferPanelRoot();
    view.OnPurchaseCallback.Add(this, &PlayOnOffers::TryContinueGameWithMoves);
    CurrentScene().PopupManager->Open(popup);
}

// When the coins do not suffice the popup stays open beneath the shop, so the player can buy some
// and try again.
void PlayOnOffers::TryContinueGameWithMoves(const PlayOnEntry& entry, bool /*isForAd*/) {
    if (!ContinueGameWithMoves(entry, contexts.currencySpend))
        return services.OpenShop(contexts.shopOpening, contexts.shopPrefix);
    // The panel leaves the popup before the popup is closed, or it would go with it.
    HideOffer();
    popup->OnCloseButtonPressed();
}

// The message has closed by now: where the coins are refused after all, the level must not wait for ever.
void PlayOnOffers::PlayOnAccepted(const PlayOnEntry& entry, const std::string& context) {
    if (!ContinueGameWithMoves(entry, context)) OnAllDeclined.Raise();
}

// The player sees the coins go where the moves come.
static void FlyPayment(int cost) {
    Ref<SceneObject> balance = ObjectIdentifier::Find("CoinBalance"), moves = ObjectIdentifier::Find("MoveCounter");
    // The flight is only for show: where either end is missing, or the entry was free, it is left
    // out and the moves are still given.
    if (!balance || !moves || cost == 0) return;
    const int pieces = CollectionManager::GetBlockCoinValueAndQuantity(cost).first;
    FlyMeanwhile({.type = "Coin", .end = moves, .startPos = balance->Position(), .vfxQuantity = pieces});
}

bool PlayOnOffers::ContinueGameWithMoves(const PlayOnEntry& entry, const std::string& context) {
    // A free entry does not touch the inventory. A refused payment returns before any change to
    // the match or the account, so the caller may offer again.
    if (entry.cost != 0 && !services.inventory->TryTake("Coin", entry.cost)) return false;
    CurrentScene().PopupManager->BlockUntilPause();
    FlyPayment(entry.cost);
    scene.Interface().SetInGameBoostButtonsEnabled(true);
    LevelAccountData& account = match.level.account;
    account.ContinueUsed = true;
    ++account.TimesPlayedOn;
    account.CurrencyValueUsed += entry.cost;
    Fire(CurrencySpentSignal{entry.cost, context, "extra_moves", 1, services.levels.LevelIndex()});

    std::map<std::string, int> boosts;
    // Boosts of the same item are added up: entries of 1 and 2 give 3.
    for (const ItemQuantity& boost : entry.boosts) boosts[boost.itemId] += boost.quantity;
    match.ContinueGameWithMoves(entry.extraMoves, std::move(boosts));
    services.playOns.IncreasePlayOnsUsed(entry);
    scene.Interface().RefreshMovesUI();
    // Raised after the match has gone on, so the number already includes the extra moves. A level
    // without a move limit has none to report.
    if (auto moves = match.level.lossCondition.MovesRemaining()) scene.OnMovesAdded.Raise(*moves);
    return true;
}
