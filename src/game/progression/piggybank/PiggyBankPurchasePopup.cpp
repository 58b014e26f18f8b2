/*
 * Fills the popup that offers the piggy bank and handles its buttons. Create loads the screen,
 * Setup fetches the shop item and picks the look for the mode, and after that the bank is told
 * which popup was shown. Buying goes through the IAP manager, whose completion callback closes the
 * popup. When the player closes the last-chance popup, the bank hears of that too.
 */
#include "PiggyBankPurchasePopup.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/MenuServices.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PriceText.h"

namespace {
struct PiggyBankLook {
    // A mode that names no pictures of its own keeps the ordinary pig and herald.
    const char *title, *message, *pig = "piggy-bank", *herald = "piggy-herald";
};
}

static const PiggyBankLook& LookOf(PiggyBankPopupMode mode) {
    using enum PiggyBankPopupMode;
    static const std::map<PiggyBankPopupMode, PiggyBankLook> looks = {
        {eRegular, {"Heading[PiggyBank]", "Info[PiggyBank_Regular]"}},
        {eIntro, {"Heading[PiggyBank]", "Info[PiggyBank_Regular]"}},
        {eFull, {"Heading[PiggyBank_Full]", "Info[PiggyBank_IsFull]", "piggy-bank-full", "piggy-herald-full"}},
        {eLastChance,
         {"Heading[Shop_LastChance]", "Info[PiggyBank_LastChance]", "piggy-bank-leaving", "piggy-herald-leaving"}},
        {eUpgrade, {"Heading[PiggyBank_Upgrade]", "Info[PiggyBank_Upgrade]"}}};
    // A mode without a row makes at() throw, so a new PiggyBankPopupMode needs a row in this
    // table.
    return looks.at(mode);
}

Ref<PiggyBankPurchasePopup> PiggyBankPurchasePopup::Create(IPiggyBank& bank, PiggyBankPopupMode mode,
                                                           std::string analyticContext) {
    auto popup = LoadScreen<PiggyBankPurchasePopup>(PopupPath);
    popup->Setup(bank, mode, std::move(analyticContext));
    bank.OnPopupShown(mode);
    return popup;
}

void PiggyBankPurchasePopup::OnAwake() {
    Project().IAPManager->OnPurchaseCompleteCallback.Add(this, &PiggyBankPurchasePopup::OnPurchaseComplete);
}

void PiggyBankPurchasePopup::Setup(IPiggyBank& piggyBank, PiggyBankPopupMode newMode, std::string context) {
    using enum PiggyBankPopupMode;
    bank = &piggyBank;
    item = bank->GetPiggyBankAsShopItem();
    // Only the regular mode turns into the full one; intro, upgrade and last chance keep their own
    // texts even if the bank is full. Create still reports the mode that was asked for, not this
    // one.
    mode = newMode == eRegular && bank->IsPiggyBankFull() ? eFull : newMode;
    analyticContext = std::move(context);

    const PiggyBankLook& look = LookOf(mode);
    title->text = look.title;
    message->text = look.message;
    pig->picture = look.pig;
    herald->picture = look.herald;
    fill.Show(bank);
    price->text = TextShaper::Literal(PriceTextOf(item ? item->GetPlatformPurchaseID() : ""));
    toShop->SetActive(mode != eLastChance);  // the bank goes with this popup, and the shop would no longer have it
}

void PiggyBankPurchasePopup::InitWithSpoofData() {
    Setup(samples.emplace().PiggyBank(), PiggyBankPopupMode::eRegular, "");
}

void PiggyBankPurchasePopup::OnPurchasePressed() {
    if (item && !IsClosing() && !Project().IAPManager->IsBusy())
        Project().IAPManager->PurchaseItem(*item, analyticContext);
}

void PiggyBankPurchasePopup::OnPurchaseComplete(const std::string& purchaseId) {
    // The callback names the product that was bought; the purchase of a different one leaves this
    // popup open.
    if (item && item->GetPlatformPurchaseID() == purchaseId) Close(false);
}

void PiggyBankPurchasePopup::OnViewButtonPressed() {
    if (IsClosing()) return;
    // Unlike OnCloseButtonPressed, this way out doesn't tell the bank that its last chance was
    // closed.
    Close(false);
    MenuServices::Current().OpenShop("PiggyBankPurchasePopupView", "HomeScreen");
}

void PiggyBankPurchasePopup::OnCloseButtonPressed() {
    // A further press while the popup is closing doesn't report the last chance a second time.
    if (!IsClosing() && mode == PiggyBankPopupMode::eLastChance && bank) bank->OnLastChancePopupClosed();
    // A popup that isn't the manager's current one is taken out of the queue, and the ordinary
    // closing below is skipped.
    if (manager && manager->CurrentPopup() != this) return manager->RemoveFromQueue(this, /*invokeCallbacks=*/true);
    AbstractPopupController::OnCloseButtonPressed();
}

void PiggyBankPurchasePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("message", message).Required();
    fields("price", price).Required();
    fields("pig", pig).Required();
    fields("herald", herald).Required();
    fill.Describe(fields);
    fields("toShop", toShop).Required();
    fields.Operation("OnPurchasePressed", &PiggyBankPurchasePopup::OnPurchasePressed).Required();
    fields.Operation("OnViewButtonPressed", &PiggyBankPurchasePopup::OnViewButtonPressed).Required();
}
