/*
 * Runs the first purchase bonus from promise to handover. Settings are copied into config, while
 * the player's progress lives in the save's FirstPurchaseBonusDataModel. Showing the offer calls
 * Activate, which fixes its end; a purchase then goes through OnTryingPurchase, OnItemRedeemed and
 * OnPurchaseShown. The handover unlocks the kitchen option and, if the player wishes, leads to it
 * through UpdateInMenu. Purchased stays set in the save, so a bonus not yet handed over can still
 * be claimed later.
 */
#include "FirstTimePurchaseController.h"

#include "FirstPurchaseBonusDataModel.h"
#include "FirstPurchaseBonusPopups.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/MenuServices.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

Task<> FirstTimePurchaseController::Init() {
    // Later updates replace the copy; the call below takes the settings that are there already.
    settings.OnRemoteSettingsUpdated.Add(this, &FirstTimePurchaseController::RefreshSettings);
    RefreshSettings();
    co_return;
}

void FirstTimePurchaseController::RefreshSettings() {
    config = settings.GetDataModelCopy<FirstPurchaseBonusSettingsModel>();
}

Ref<FirstPurchaseBonusDataModel> FirstTimePurchaseController::Data() const {
    return player.Model<FirstPurchaseBonusDataModel>();
}

void FirstTimePurchaseController::Save(const char* reason) const {
    player.RequestWriteProgressSaveDataToExternal(reason, {.forceOfflineSave = true});
}

// ---- The promise ----

bool FirstTimePurchaseController::CanDisplayOffer() const {
    if (!kitchen || config.itemId.empty() || Data()->Purchased || !config.validationCriteria.IsValid(true))
        return false;
    // Before the first showing there is no end to compare with. At the very second of the end the
    // offer still stands, although SecondsLeft already gives 0.
    return !IsTimeLimited() || !Data()->HasSeenFirstTimePurchaseOffer
           || Data()->FirstTimePurchaseExpiresAt >= TimeUtils::GetUtcNow();
}

// No value means no time limit, which callers have to tell apart from 0. An offer not yet seen
// gives its full duration, as its time has not started.
std::optional<int> FirstTimePurchaseController::SecondsLeft() const {
    if (!IsTimeLimited()) return std::nullopt;
    if (!Data()->HasSeenFirstTimePurchaseOffer) return config.offerExpiresAfterSeconds;
    return int(std::max<std::int64_t>(Data()->FirstTimePurchaseExpiresAt - TimeUtils::GetUtcNow(), 0));
}

bool FirstTimePurchaseController::IsAnnouncementDue() const {
    const std::int64_t coolDown = config.popupCoolDownMinutes * 60;
    // The last showing starts out as 0 in the save, so the first announcement does not have to
    // wait. With a cool-down of 30 minutes, one shown at 10000 is due again at 11800.
    return CanDisplayOffer() && TimeUtils::GetUtcNow() >= Data()->LastTimeAnnouncementPopupShown + coolDown;
}

void FirstTimePurchaseController::MarkAnnounced() {
    Data()->LastTimeAnnouncementPopupShown = TimeUtils::GetUtcNow();
    Activate();
    // Activate saves at the first showing only, so the new announcement time needs a save of its
    // own.
    Save();
}

void FirstTimePurchaseController::Activate() {
    // The end is fixed once: later calls change nothing, so seeing the offer again does not extend
    // it.
    if (Data()->HasSeenFirstTimePurchaseOffer || !config.validationCriteria.IsValid(true)) return;
    Data()->HasSeenFirstTimePurchaseOffer = true;
    Data()->FirstTimePurchaseExpiresAt = TimeUtils::GetUtcNow() + config.offerExpiresAfterSeconds;
    Save();
}

// ---- Keeping it ----

void FirstTimePurchaseController::OnTryingPurchase() { isPromised = CanDisplayOffer(); }

void FirstTimePurchaseController::OnItemRedeemed() {
    // A purchase begun while the offer stood earns the bonus even if time ran out before it was
    // redeemed. The exchange clears the promise, so it cannot count for a later purchase.
    if (std::exchange(isPromised, false) || CanDisplayOffer()) Data()->Purchased = true;  // saved with the purchase
}

// Something bought from a popup of the boot flow waits for the end of that.
void FirstTimePurchaseController::OnPurchaseShown() {
    Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    // When the boot flow is not yet done, nothing is lost: Purchased is set, and IsBonusDue stays
    // true until the option is unlocked.
    if (home && home->BootFlowCompleted()) ClaimBonusItem();
}

bool FirstTimePurchaseController::IsBonusDue() const {
    // The lock of the option is the record of the handover. Once UnlockOption has opened it, the
    // bonus is no longer due, and a player who already has the option gets no popup.
    return HomeServices::Current().screen && kitchen && Data()->Purchased && kitchen->IsLocked(config.itemId);
}

void FirstTimePurchaseController::ClaimBonusItem() {
    // The check for an ended routine keeps a second call from queuing the same handover twice.
    if (IsBonusDue() && handingOver.IsEnded())
        handingOver = CurrentScene().PopupManager->StartRoutine(Announce([this] { return HandOverBonus(); }));
}

Ref<AbstractPopupController> FirstTimePurchaseController::HandOverBonus() {
    // Asked again, since the bonus may have been handed over, or home left, between the request
    // and this call.
    if (!IsBonusDue()) return nullptr;
    auto popup = LoadScreen<FirstPurchaseBonusPurchasedPopup>(FirstPurchaseBonusPurchasedPopup::PopupPath);
    popup->Setup(*this);
    // Unlocked as the popup is made, so the player has the item whichever way the popup is closed.
    kitchen->UnlockOption(config.itemId);
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // Removed first, so that repeated handovers leave one subscription and not several.
    popups->OnPopupClosedEvent.Remove(this, &FirstTimePurchaseController::OnPopupClosed);
    popups->OnPopupClosedEvent.Add(this, &FirstTimePurchaseController::OnPopupClosed);
    return popup;
}

// Before the next waiting popup opens.
void FirstTimePurchaseController::OnPopupClosed(Ref<AbstractPopupController> closed) {
    auto popup = closed.As<FirstPurchaseBonusPurchasedPopup>();
    // The event comes for other popups as well; for those the cast gives null.
    if (!popup || !popup->LetsGoButtonPressed()) return;
    isOnTheWayToKitchen = true;
    UpdateInMenu();
}

// Where home comes back from the side map, this is before it has anything else to show.
void FirstTimePurchaseController::UpdateInMenu() {
    // The wish is kept until the return home succeeds, so a later call tries again. Without a
    // wish, tryReturnHome is not called at all.
    if (!isOnTheWayToKitchen || !tryReturnHome()) return;
    // Cleared before the kitchen opens, so that the next call does not open it again.
    isOnTheWayToKitchen = false;
    if (kitchen) kitchen->OpenAt(config.itemId);
}

void FirstTimePurchaseController::DebugReset(bool setTo20sRemaining) {
    // With true the offer counts as seen and has 20 seconds left; with false it is unseen, and its
    // time starts at the next showing. Purchased and the time of the last announcement stay as
    // they were.
    Data()->HasSeenFirstTimePurchaseOffer = setTo20sRemaining;
    Data()->FirstTimePurchaseExpiresAt = setTo20sRemaining ? TimeUtils::GetUtcNow() + 20 : -1;
    Save("First Purchase Bonus (Debug menu)");
}
