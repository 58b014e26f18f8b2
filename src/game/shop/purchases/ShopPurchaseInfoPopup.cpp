/*
 * Tells the player how a purchase ended. Open puts the popup above the others in the current
 * scene, and Setup fills it with the notice for the given state, taken from one fixed table. The
 * waiting popup's fields are described here as well.
 */
#include "ShopPurchaseInfoPopup.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

namespace {
struct PurchaseNotice {
    // The sound comes last and has a default, so that a notice can leave it out, as three of them
    // do.
    std::string title, message, mood, picture, sound = {};
};
}

static const PurchaseNotice& NoticeOf(PurchaseState state) {
    static const std::map<PurchaseState, PurchaseNotice> notices = {
        {PurchaseState::Cancelled,
         {"Heading[Purchase_Cancelled]", "Info[Purchase_Cancelled]", "cat-glad", "purchase-cancelled",
          "ui/coinShop_purchaseCancel"}},
        {PurchaseState::Success,
         {"Heading[Purchase_Success]", "Info[Purchase_Success]", "cat-reward", "coins-4",
          "ui/coinShop_purchaseComplete"}},
        {PurchaseState::UnSuccess,
         {"Heading[Purchase_Failed]", "Info[Purchase_Failed]", "cat-lost", "purchase-failed"}},
        {PurchaseState::ConnectionIssue,
         {"Heading[Purchase_NoConnection]", "Info[Purchase_NoConnection]", "cat-lost", "purchase-offline"}},
        {PurchaseState::Deferred,
         {"Heading[Purchase_Deferred]", "Info[Purchase_Deferred]", "cat-glad", "purchase-deferred"}}};
    // Throws for a state that is not in the table, so a new PurchaseState needs its notice above.
    return notices.at(state);
}

Ref<ShopPurchaseInfoPopup> ShopPurchaseInfoPopup::Open(PurchaseState state) {
    Ref<PopupManager> manager = CurrentScene().PopupManager;
    // A scene without a popup manager shows no notice. Callers must expect an empty reference; the
    // wait in IapRedeemerManager then ends at once.
    if (!manager) return {};
    return manager->OpenAbove<ShopPurchaseInfoPopup>(state);
}

void ShopPurchaseInfoPopup::Setup(PurchaseState state) {
    const PurchaseNotice& notice = NoticeOf(state);
    PlaySoundEffect(notice.sound);
    title->text = notice.title;
    message->text = notice.message;
    face->picture = notice.mood;
    picture->picture = notice.picture;
    confetti->SetActive(state == PurchaseState::Success);
}

void ShopPurchaseInfoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    // Setup uses these five without checking them, hence each is required.
    fields("title", title).Required();
    fields("message", message).Required();
    fields("face", face).Required();
    fields("picture", picture).Required();
    fields("confetti", confetti).Required();
}

void ShopLoadingPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("GiveUp", &ShopLoadingPopup::GiveUp).Required();
}
