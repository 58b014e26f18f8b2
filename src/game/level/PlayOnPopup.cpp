/*
 * Offers to play on and reports the player's choice through events. The opener passes the offers
 * to SetPlayOnEntries before Show, because both Show overrides read playOnEntry. Paying and
 * watching an ad end in the same OnPurchaseCallback, and the entry passed along tells them apart.
 * Declining raises OnNonPurchaseCallback instead. The handlers for paying, watching, closing and
 * quitting do nothing once the popup is closing.
 */
#include "PlayOnPopup.h"

#include "LevelContent.h"
#include "RewardRow.h"
#include "engine/Widgets.h"
#include "game/framework/LocalisationUtils.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"
#include "game/framework/Rewards.h"

// ---- What both have ----

void PlayOnPopup::SetPlayOnEntries(std::optional<PlayOnEntry> paid, std::optional<PlayOnEntry> ad,
                                   LevelAccountData& levelAccount) {
    playOnEntry = std::move(paid);
    adPlayOnEntry = std::move(ad);
    // Kept as a pointer, so the account has to outlive the popup and an ad still running in it.
    account = &levelAccount;
    purchaseButton->Object().SetActive(playOnEntry.has_value());
    if (playOnEntry) costButtonText->text = LocalisationUtils::GetLocalisedDouble(playOnEntry->cost);
    playOnAdButton->Object().SetActive(adPlayOnEntry.has_value());
    if (!adPlayOnEntry) return;
    // Noted as soon as the offer is made, whether or not the player takes it.
    account->PlayOnAdOffered = true;
    playOnAdButtonText->LocaliseWithKey("Prompt[PlayOn_Ad]", {adPlayOnEntry->extraMoves});
}

void PlayOnPopup::PurchaseButtonCallback() {
    if (IsClosing() || !playOnEntry) return;
    // The player had the choice of an ad and paid instead. Without an ad offer the account is left
    // as it was.
    if (adPlayOnEntry) account->PlayOnAdWatched = false;
    OnPurchaseCallback.Raise(*playOnEntry);
}

void PlayOnPopup::CloseButtonCallback() {
    // While the player looks at the board, closing is blocked, so this does not count as
    // declining.
    if (IsClosing() || isShowingBoard) return;
    OnCloseButtonPressed();
    OnNonPurchaseCallback.Raise();
}

void PlayOnPopup::WatchAdButtonPressed() {
    // The exchange comes last, so isWatchingAd is set only when the ad really starts, and a second
    // press cannot start another.
    if (!IsClosing() && adPlayOnEntry && !std::exchange(isWatchingAd, true)) StartRoutine(WatchAd());
}

// An ad that cannot be shown is no fault of the player's: the moves are given all the same.
Routine PlayOnPopup::WatchAd() {
    // Only an ad that was shown is noted as watched, although the offer is granted either way.
    if (co_await Services().ads->TryShowAd("AdPlace_PlayOn")) account->PlayOnAdWatched = true;
    isWatchingAd = false;
    // The popup may have begun to close during the ad, and then nothing is granted any more.
    if (!IsClosing()) OnPurchaseCallback.Raise(*adPlayOnEntry);
}

void PlayOnPopup::LookAtBoard(bool looks) {
    // Asking for the state it is already in changes nothing, which keeps the manager's ShowBoard
    // and HideBoard calls alternating.
    if (std::exchange(isShowingBoard, looks) == looks) return;
    // The opposite trigger may still be pending after a quick change, and would otherwise turn the
    // new state back.
    ResetTrigger(looks ? "HideBoard" : "ShowBoard");
    TriggerAnimation(looks ? "ShowBoard" : "HideBoard");
    if (looks)
        manager->ShowBoard();
    else
        manager->HideBoard();
}

void PlayOnPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("purchaseButton", purchaseButton).Required();
    fields("costButtonText", costButtonText).Required();
    fields("playOnAdButton", playOnAdButton).Required();
    fields("playOnAdButtonText", playOnAdButtonText).Required();
    fields.Operation("PurchaseButtonCallback", &PlayOnPopup::PurchaseButtonCallback);
    fields.Operation("CloseButtonCallback", &PlayOnPopup::CloseButtonCallback);
    fields.Operation("WatchAdButtonPressed", &PlayOnPopup::WatchAdButtonPressed);
    fields.Operation("ShowBoard", &PlayOnPopup::ShowBoard);
    fields.Operation("HideBoard", &PlayOnPopup::HideBoard);
}

// ---- Out of moves ----

void OutOfMovesPopupView::Show() {
    PlayOnPopup::Show();
    // Without a paid offer the moves and boosts are not filled in, even if there is an ad offer.
    if (!playOnEntry) return;
    movesQuantityText->text = "+" + LocalisationUtils::GetLocalisedDouble(playOnEntry->extraMoves);
    std::vector<IMetaGame::Item> items;
    for (const ItemQuantity& boost : playOnEntry->boosts)
        items.push_back(
            {Project().RewardSpriteConfig->GetSpriteForItem(boost.itemId), boost.quantity > 1 ? boost.quantity : 0});
    boosts->Show(items, "x");
}

static const PlayOnEntry sampleEntry = {.cost = 900, .extraMoves = 5, .boosts = {{"PreGameBoostLineBomb", 2}}};
static LevelAccountData sampleAccount;

void OutOfMovesPopupView::InitWithSpoofData() {
    SetPlayOnEntries(sampleEntry, PlayOnEntry{.extraMoves = 3}, sampleAccount);
    Show();
}

void OutOfMovesPopupView::Describe(Fields& fields) {
    PlayOnPopup::Describe(fields);
    fields("movesQuantityText", movesQuantityText).Required();
    fields("boosts", boosts).Required();
}

// ---- You will lose ----

void YouWillLosePopupView::Show() {
    PlayOnPopup::Show();
    auto metaGame = Services().metaGame;
    // Without a meta game there is nothing to lose, and the texts below fall back to those for an
    // empty list.
    auto items = metaGame ? metaGame->GetItemsToLose({WinLossRewardIconFlag::All}) : std::vector<IMetaGame::Item>();
    // A paid offer takes precedence over the items: with one the title is
    // Heading[PlayOn_OutOfMoves]. Without one, three items at stake give YouWillLose and none give
    // AreYouSure. The message depends on the items alone.
    const char* state = playOnEntry ? "OutOfMoves" : items.empty() ? "AreYouSure" : "YouWillLose";
    titleText->text = fmt::format("Heading[PlayOn_{}]", state);
    messageText->text = items.empty() ? "Info[PlayOn_NearlyWon]" : "Info[PlayOn_ItemsToLose]";
    itemsToLose->Show(items, "");
    // Quitting is offered here only without a paid offer. With one, the player declines through
    // the close button.
    quitButtons->SetActive(!playOnEntry);
}

void YouWillLosePopupView::QuitLevel() {
    if (IsClosing()) return;
    OnCloseButtonPressed();
    OnQuitLevelCallback.Raise();
}

void YouWillLosePopupView::InitWithSpoofData() {
    SetPlayOnEntries(sampleEntry, {}, sampleAccount);
    Show();
    // Comes after Show, which fills the row from the meta game.
    itemsToLose->Show({{"fire", 3}, {"cupcake", 12}}, "");
}

void YouWillLosePopupView::Describe(Fields& fields) {
    PlayOnPopup::Describe(fields);
    fields("titleText", titleText).Required();
    fields("messageText", messageText).Required();
    fields("quitButtons", quitButtons).Required();
    fields("itemsToLose", itemsToLose).Required();
    fields.Operation("QuitLevel", &YouWillLosePopupView::QuitLevel);
}
