/*
 * Fills the popup that offers more moves once none are left. Setup hands the offer to the base
 * class, requests an ad in advance and switches on the one boost view whose index equals the
 * number of boosts offered.
 */
#include "OutOfMovesPopupView.h"

#include "PlayOnBoostView.h"
#include "game/menu/topmenu/CurrencyView.h"

void OutOfMovesPopupView::OnAwake() {
    coinBalance->OnPressed.Add(this, [this] {
        if (!IsClosing()) OnShopCallback.Raise();
    });
}

void OutOfMovesPopupView::Setup(const Offer& newOffer) {
    LevelServices& services = LevelServices::Current();
    SetOffer(newOffer);
    if (offer.showOffer) MakeRoomForOfferPanel();
    services.RequestAdIfAvailable(AdPlacements::RetryWithBoost, services.levels.LevelFileName());
    if (offer.adPlayOnEntry && offer.account) offer.account->PlayOnAdOffered = true;

    // The paid entry must be there, as value() throws without one. Two boosts show view 2 and hide
    // the others; more boosts than there are views for hide them all, and the check below then
    // skips the setup.
    std::size_t boosts = offer.playOnEntry.value().boosts.size();
    for (std::size_t i = 0; i < playOnBoostViews.size(); ++i) playOnBoostViews[i]->SetActive(i == boosts);
    if (boosts < playOnBoostViews.size()) playOnBoostViews[boosts]->Setup(*offer.playOnEntry);
}

// The shop's offer stands where it will in the next popup, which grows by its rows of things to lose.
void OutOfMovesPopupView::MakeRoomForOfferPanel() {
    auto rows = RowsFor(ItemsToLose().size());
    // Without a layout the spacers stay as they are. A layout of {3, 0} with three spacers turns
    // on just the first.
    for (std::size_t i = 0; rows && i < offerPanelSpacerRows.size(); ++i)
        offerPanelSpacerRows[i]->SetActive(i < rows->size() && (*rows)[i] > 0);
}

void OutOfMovesPopupView::PurchaseButtonCallback() {
    // Cleared before the base class raises the purchase event, so that its listeners find the flag
    // up to date.
    if (!IsClosing() && offer.adPlayOnEntry && offer.account) offer.account->PlayOnAdWatched = false;
    PlayOnPopup::PurchaseButtonCallback();
}

void OutOfMovesPopupView::InitWithSpoofData() {
    Setup({PlayOnEntry{2900, 5, {{"PreGameBoostLineBomb", 2}, {"PreGameBoostAreaBomb", 1}}},
           PlayOnEntry{.extraMoves = 3}});
}

void OutOfMovesPopupView::Describe(Fields& fields) {
    PlayOnPopup::Describe(fields);
    fields("playOnBoostViews", playOnBoostViews).Required();
    fields("offerPanelSpacerRows", offerPanelSpacerRows);
}
