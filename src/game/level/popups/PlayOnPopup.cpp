/*
 * Holds what the popups that offer extra moves have in common. SetOffer copies the offer and fills
 * the widgets from it. Paying and watching an ad both end in OnPurchaseCallback, whose flag tells
 * them apart, while declining raises OnNonPurchaseCallback and closes the popup. The flags
 * showingBoard and isWatchingAd, together with IsClosing, decide which buttons still act.
 */
#include "PlayOnPopup.h"

#include "LevelPopups.h"
#include "YouWillLoseSettingsModel.h"
#include "engine/Widgets.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/menu/topmenu/CurrencyView.h"
#include "game/settings/models/UISettingsModel.h"

void PlayOnPopup::SetOffer(const Offer& newOffer) {
    offer = newOffer;
    DressForLevel(Object(), *this);
    offerPanelRoot->SetActive(offer.showOffer);
    coinBalance->Object().SetActive(
        LevelServices::Current().remoteSettings.GetDataModelCopy<UISettingsModel>().coinBalanceHighlightActive);
    playOnAdButton->SetActive(offer.adPlayOnEntry.has_value());
    if (offer.adPlayOnEntry)
        playOnAdButtonText->LocaliseWithKey(playOnAdButtonLocKey, {offer.adPlayOnEntry->extraMoves});
    // Without a paid entry the two texts below keep what they had, and PurchaseButtonCallback does
    // nothing.
    if (!offer.playOnEntry) return;
    playOnText->Localise({offer.playOnEntry->extraMoves});
    using namespace LocalisationUtils;  // the text may be a served one, whose places have any name
    costButtonText->text =
        GetLocalisedTextWithSingleParamFromKey(costButtonLocKey, GetLocalisedDouble(offer.playOnEntry->cost));
}

// Without a meta game the list is empty, so callers need no check of their own.
WinLoseItems PlayOnPopup::ItemsToLose() const {
    Ref<MetaGameHandler> metaGame = LevelServices::Current().metaGame;
    return metaGame ? metaGame->GetItemsToLose(rewardsToShowOnLoss) : WinLoseItems();
}

std::optional<std::vector<int>> PlayOnPopup::RowsFor(std::size_t items) {
    auto model = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<YouWillLoseSettingsModel>();
    // The number of items is itself the index, so entry 3 tells how three items are spread. No
    // items, or more than the settings cover, gives no layout at all, which callers can tell from
    // a layout with empty rows.
    if (items == 0 || items >= model.Settings.size()) return {};
    std::vector<int> rows;
    for (auto& row : model.Settings[items].Row) rows.push_back(std::max(row.ItemsEnabledOnRow, 0));
    return rows;
}

// ---- Its buttons ----

void PlayOnPopup::PurchaseButtonCallback() {
    if (!IsClosing() && !isWatchingAd && offer.playOnEntry) OnPurchaseCallback.Raise(*offer.playOnEntry, false);
}

// What comes next is launched first, so that the screen stays dark between the two.
void PlayOnPopup::CloseButtonCallback() {
    if (!CanDecline()) return;
    OnNonPurchaseCallback.Raise();
    OnCloseButtonPressed();
}

// While the board is in view this only brings the popup back; it takes another call to decline.
void PlayOnPopup::Escape() { showingBoard ? HideBoard() : CloseButtonCallback(); }

void PlayOnPopup::WatchAdButtonPressed() {
    // The exchange reads and sets the flag in one step, so a second press during an ad starts
    // nothing. It must stay last: set when an earlier check fails, the flag would block buying and
    // declining with no ad to clear it.
    if (!IsClosing() && offer.adPlayOnEntry && !std::exchange(isWatchingAd, true)) (void)WatchAd();
}

// An ad that cannot be shown is no fault of the player's: the moves are given all the same.
Task<> PlayOnPopup::WatchAd() {
    Ref<PlayOnPopup> self = this;
    const AdOutcome ad = co_await WatchAdIfPossible(AdPlacements::PlayOn);
    // The popup may have gone while the ad ran, so the reference is tested before any member is
    // used again.
    if (!self || IsClosing()) co_return;
    isWatchingAd = false;
    // The flag is cleared by now, so after a declined ad the player can use the buttons again.
    if (ad.wasDeclined) co_return;
    if (ad.isWatched && offer.account) offer.account->PlayOnAdWatched = true;
    OnPurchaseCallback.Raise(*offer.adPlayOnEntry, true);
}

void PlayOnPopup::LookAtBoard(bool looks) {
    // Asking for the state that already holds does nothing, so the manager is not told twice.
    // While the popup closes, the exchange is not reached and the flag keeps its value.
    if (IsClosing() || std::exchange(showingBoard, looks) == looks) return;
    // Clears the opposite trigger first, so that one left over from a quick change of mind does
    // not play after this one.
    ResetTrigger(looks ? "HideBoard" : "ShowBoard");
    TriggerAnimation(looks ? "ShowBoard" : "HideBoard");
    balance->SetActive(!looks);  // it lies over the moves
    if (looks)
        manager->ShowBoard();
    else
        manager->HideBoard();
}

void PlayOnPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    DescribeTheme(fields);
    fields("playOnText", playOnText).Required();
    fields("costButtonText", costButtonText).Required();
    fields("costButtonLocKey", costButtonLocKey);
    fields("playOnAdButton", playOnAdButton).Required();
    fields("playOnAdButtonText", playOnAdButtonText).Required();
    fields("playOnAdButtonLocKey", playOnAdButtonLocKey);
    fields("offerPanelRoot", offerPanelRoot).Required();
    fields("balance", balance).Required();
    fields("coinBalance", coinBalance).Required();
    fields("rewardsToShowOnLoss", rewardsToShowOnLoss);
    fields.Operation("PurchaseButtonCallback", &PlayOnPopup::PurchaseButtonCallback).Required();
    fields.Operation("CloseButtonCallback", &PlayOnPopup::CloseButtonCallback).Required();
    fields.Operation("WatchAdButtonPressed", &PlayOnPopup::WatchAdButtonPressed).Required();
    fields.Operation("ShowBoard", &PlayOnPopup::ShowBoard).Required();
    fields.Operation("HideBoard", &PlayOnPopup::HideBoard).Required();
}
