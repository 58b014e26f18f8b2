/*
 * Shows one sale, sells it and reports how the visit ended. Setup copies the sale, fills the
 * labels, applies its art and subscribes to finished purchases. A press hands the item to the
 * IAPManager, and a completion with the same purchase ID closes the popup. Update counts the time
 * spent and turns the popup into a last chance when the sale runs out. The close button tells the
 * controller first, and the analytics event goes out once the popup has closed.
 */
#include "SalePopupView.h"

#include "SalePrices.h"
#include "SalesController.h"
#include "game/framework/Refs.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/catalogue/ShopSamples.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PriceText.h"

const char* SalePopupView::PathFor(SaleType type) {
    static const std::map<SaleType, const char*> paths = {{SaleType::eAllUsers, PopupPath},
                                                          {SaleType::eTargeted, TargetedSalePopupPath},
                                                          {SaleType::eStarterBundle, PopupStarterBundlePath}};
    // A type without an entry makes at throw, so a new kind of sale needs its path in the map.
    return paths.at(type);
}

void SalePopupView::Setup(SalesController& controller, const SaleItem& onSale, std::string context) {
    sales = &controller;
    analyticContext = std::move(context);
    // Fills the member sale, which the rest of Setup reads, so it has to come first.
    ShowSale(onSale, sales->GetSalePercentage(onSale));
    // No value means no limit, and then the label is hidden instead of showing a number.
    if (auto left = sales->PurchasesLeft(sale))
        purchaseLimit->LocaliseWithKey("Info[Sale_PurchaseLimit]", {*left});
    else
        purchaseLimit->Object().SetActive(false);
    if (std::string art = sales->GetContentPathForSale(sale.saleID); !art.empty())
        DiskAssetContainer(art + "/SalesAssets").FindAndApplyToGameObjectHierarchy(&Object());
    Project().IAPManager->OnPurchaseCompleteCallback.Add(this, &SalePopupView::OnPurchaseComplete);
    // Reporting on the closed event means that the outcome and the time are final when they are
    // sent.
    OnPopupClosed.Add(this, &SalePopupView::ReportShown);
    sales->OnSalePopupOpened(sale);
}

void SalePopupView::InitWithSpoofData() {
    const SaleItem sample = ShopSamples::SaleOf(sampleType);
    ShowSale(sample, sample.salePercentage);
    purchaseLimit->LocaliseWithKey("Info[Sale_PurchaseLimit]", {1});
    // The store may not know its prices yet when the sample is shown, so they are written again
    // once it is initialized.
    Project().IAPManager->GetGameIapService().onInitialized.Add(this, [this] { ShowPrices(sale.salePercentage); });
}

void SalePopupView::ShowSale(const SaleItem& onSale, int percentage) {
    sale = onSale;
    title->text = sale.shopItem.bundleName;
    if (description) description->text = sale.descriptionKey;
    contents->Setup(sale);
    rosette->SetActive(!sale.valueRosetteTextID.empty());
    rosetteText->LocaliseWithKey(sale.valueRosetteTextID, {percentage});
    ShowPrices(percentage);
    // The lambda holds its own copy of the sale, so the timer does not reach back into the popup
    // for the end time.
    timeLeft->SetupTimerVerbose([end = sale] { return end.GetEndTime(); }, TimeFormatType::LongVariable,
                                "Heading[Shop_LastChance]", "Info[Event_EndsIn]");
}

void SalePopupView::ShowPrices(int percentage) {
    const GameIapService& store = Project().IAPManager->GetGameIapService();
    const std::string purchaseId = sale.shopItem.GetPlatformPurchaseID();
    price->text = TextShaper::Literal(PriceTextOf(purchaseId));

    const IapProduct *product = store.GetProduct(purchaseId),
                     *original = store.GetProduct(sale.OriginalPricePurchaseID());
    // Three cases. A sale that gives more has no earlier price to show. Otherwise the store's own
    // price of the original product wins, and only without that product is the earlier price
    // worked out from the discounted one and the percentage. If nothing results, the label is
    // hidden.
    std::optional<std::string> before;
    if (!GivesMoreForThePrice(sale) && original)
        before = PriceTextOf(original->id);
    else if (!GivesMoreForThePrice(sale) && product && percentage > 0)
        before = PriceBeforeDiscount(*product, percentage);
    presalePrice->Object().SetActive(before.has_value());
    if (before) presalePrice->text = TextShaper::Literal(*before);
}

void SalePopupView::Update(float seconds) {
    timeOnPopup += seconds;
    // The flag makes the change to the last chance happen once. Time on the popup goes on counting
    // above, before this return.
    if (isLastChance || sale.GetTimeToFinish() > 0) return;
    isLastChance = true;
    title->text = "Heading[Shop_LastChance]";
    timeCountdown->SetActive(false);
}

// ---- Buying and closing ----

void SalePopupView::OnPurchasePressed() {
    if (IsClosing() || Project().IAPManager->IsBusy()) return;
    const std::string& context = Project().Player->Model<PlayerBehaviour>()->ShopContext;
    // Stays the outcome if the purchase does not complete; OnPurchaseComplete overwrites it when
    // it does.
    analyticOutcome = "PurchaseAttempted";
    Project().IAPManager->PurchaseItem(sale.shopItem, context.empty() ? "SALE POPUP" : context);
}

void SalePopupView::OnPurchaseComplete(const std::string& purchaseId) {
    // The callback names whichever purchase has completed, so others are ignored, as is one that
    // arrives while the popup is closing already.
    if (sale.shopItem.GetPlatformPurchaseID() != purchaseId || IsClosing()) return;
    analyticOutcome = "MadePurchase";
    Close(false);
}

void SalePopupView::OnCloseButtonPressed() {
    // There is no controller when the popup was filled by InitWithSpoofData. The controller must
    // hear of the closing before the popup goes, because it decides here whether the offer counts
    // as turned down.
    if (!IsClosing() && sales) sales->OnSalePopupClosing(sale, analyticOutcome == "MadePurchase");
    // A popup that is not the current one is taken out of the queue instead of being closed in the
    // usual way.
    if (manager && manager->CurrentPopup() != this) return manager->RemoveFromQueue(this, /*invokeCallbacks=*/true);
    AbstractPopupController::OnCloseButtonPressed();
}

void SalePopupView::ReportShown() {
    const auto bonus =
        IFirstPurchaseBonus::FactsOf(LevelServices::Current().metaGame->TryGetFeature<Shop>()->firstPurchaseBonus);
    Fire(GenericEventSignal{
        .EventName = "offer_popup_shown",
        .Properties = {{"context", analyticContext},
                       {"outcome", analyticOutcome},
                       {"offer_name", sale.saleID},
                       {"offer_time", sale.GetTimeToFinish()},
                       {"product_id", sale.shopItem.productID},
                       {"time_taken", timeOnPopup},
                       {"purchase_bonus_shown", bonus.isShown},
                       {"purchase_bonus_items", PrintJson(Json(bonus.ItemsOnOffer()))},
                       {"purchase_bonus_time", bonus.secondsLeft ? Json(*bonus.secondsLeft) : Json()}}});
}

void SalePopupView::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("sampleType", sampleType);
    fields("title", title).Required();
    fields("description", description);
    fields("price", price).Required();
    fields("presalePrice", presalePrice).Required();
    fields("rosette", rosette).Required();
    fields("rosetteText", rosetteText).Required();
    fields("purchaseLimit", purchaseLimit).Required();
    fields("timeCountdown", timeCountdown).Required();
    fields("timeLeft", timeLeft).Required();
    fields("contents", contents).Required();
    fields.Operation("OnPurchasePressed", &SalePopupView::OnPurchasePressed).Required();
}
