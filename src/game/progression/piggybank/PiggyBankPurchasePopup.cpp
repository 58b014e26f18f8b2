#include "PiggyBankPurchasePopup.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/menu/MenuServices.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/screen/ShopItemView.h"

namespace {
struct PiggyBankLook {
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
    mode = newMode == eRegular && bank->IsPiggyBankFull() ? eFull : newMode;
    analyticContext = std::move(context);

    const int coins = bank->GetCurrentCoins(), capacity = std::max(bank->GetMaxCapacity(), 1);
    const PiggyBankLook& look = LookOf(mode);
    title->text = look.title;
    message->text = look.message;
    pig->picture = look.pig;
    herald->picture = look.herald;
    progress->fill = std::min(float(coins) / float(capacity), 1.0f);
    progressText->text = fmt::format("{}/{}", LocalisationUtils::GetLocalisedDouble(coins),
                                     LocalisationUtils::GetLocalisedDouble(capacity));
    price->text = TextShaper::Literal(PriceTextOf(item ? item->GetPlatformPurchaseID() : ""));
    toShop->SetActive(mode != eLastChance);  // the bank goes with this popup, and the shop would no longer have it
    timer->SetActive(bank->GetTimeRemainingInEvent().has_value());
    timeLeft->SetupTimer(
        [bank = bank] { return bank ? bank->GetTimeRemainingInEvent().value_or(Duration()) : Duration(); },
        TimeFormatType::LongVariable, "Info[Event_Ended]");
}

void PiggyBankPurchasePopup::InitWithSpoofData() {
    Setup(samples.emplace().PiggyBank(), PiggyBankPopupMode::eRegular, "");
}

void PiggyBankPurchasePopup::OnPurchasePressed() {
    if (item && !IsClosing() && !Project().IAPManager->IsBusy())
        Project().IAPManager->PurchaseItem(*item, analyticContext);
}

void PiggyBankPurchasePopup::OnPurchaseComplete(const std::string& purchaseId) {
    if (item && item->GetPlatformPurchaseID() == purchaseId) Close(false);
}

void PiggyBankPurchasePopup::OnViewButtonPressed() {
    if (IsClosing()) return;
    Close(false);
    MenuServices::Current().OpenShop("PiggyBankPurchasePopupView", "HomeScreen");
}

void PiggyBankPurchasePopup::OnCloseButtonPressed() {
    if (!IsClosing() && mode == PiggyBankPopupMode::eLastChance && bank) bank->OnLastChancePopupClosed();
    if (manager && manager->CurrentPopup() != this) return manager->RemoveFromQueue(this, /*invokeCallbacks=*/true);
    AbstractPopupController::OnCloseButtonPressed();
}

void PiggyBankPurchasePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("message", message).Required();
    fields("price", price).Required();
    fields("progressText", progressText).Required();
    fields("pig", pig).Required();
    fields("herald", herald).Required();
    fields("progress", progress).Required();
    fields("timer", timer).Required();
    fields("toShop", toShop).Required();
    fields("timeLeft", timeLeft).Required();
    fields.Operation("OnPurchasePressed", &PiggyBankPurchasePopup::OnPurchasePressed).Required();
    fields.Operation("OnViewButtonPressed", &PiggyBankPurchasePopup::OnViewButtonPressed).Required();
}
