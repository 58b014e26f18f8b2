/*
 * Fills the views of single shop items. Init stores the item and the shop and then calls the
 * virtual Setup, where each kind of view first runs the Setup of its base and then adds its own
 * parts: further payouts for a bundle, art, rosette and countdown for a sale, the fill for the
 * piggy bank. A tap on the price raises an event with the item, and the list that made the view
 * does the buying.
 */
#include "ShopItemView.h"

#include "game/framework/assets/DiskAssets.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/purchases/PriceText.h"
#include "game/shop/sales/SaleItemContents.h"

void ShopItemView::Init(ShopItem shopItem, Ref<Shop> fromShop) {
    // Both must be set before Setup, which reads them in the overrides as well.
    item = std::move(shopItem);
    shop = fromShop;
    Setup();
}

void ShopItemView::Setup() {
    price->text = TextShaper::Literal(PriceTextOf(item.GetPlatformPurchaseID()));
    newView->SetActive(item.isNew);
    SetOptionalBanner();
    // Only the first payout goes here; a bundle lists the others itself.
    if (!item.payouts.empty()) spotlight->Show(item.payouts.front());
}

// The names come from the server: they choose a file of their folder, and no other.
static Ref<SceneObject> LoadPart(const std::string& folder, const std::string& name, Ref<SceneObject> parent) {
    // A name such as "../Other" is refused for its dots and slash. No name or no place to put the
    // part gives an empty reference too, so callers test the result.
    if (name.empty() || !parent || name.find_first_of("/\\.") != std::string::npos) return {};
    return LoadObject("Prefabs/UI/Shop/" + folder + "/" + name, parent.Get());
}

void ShopItemView::SetOptionalBanner() {
    // The text decides: a badge named without a text is not loaded.
    if (!item.optionalBannerName.empty())
        if (Ref<SceneObject> banner = LoadPart("Badges", item.optionalBannerView, optionalBanner))
            banner->GetInChildren<Label>()->text = item.optionalBannerName;
    LoadPart(item.IsSpecialPack() ? "Bundle/Decorations" : "CoinPack/Decorations", item.decorationItem, decoration);
}

void ShopItemView::RefreshIsNew(const std::vector<std::string>& seenBundles) {
    // An item loses its mark once its bundle name is among the seen ones, even if the settings
    // still call it new.
    newView->SetActive(item.isNew && std::ranges::count(seenBundles, item.bundleName) == 0);
}

void ShopItemView::Describe(Fields& fields) {
    fields("price", price).Required();
    fields("optionalBanner", optionalBanner);
    fields("decoration", decoration);
    fields("newView", newView).Required();
    fields("spotlight", spotlight).Required();
    fields.Operation("PurchaseItem", &ShopItemView::PurchaseItem).Required();
}

// ---- Bundles ----

void BundleItemView::Setup() {
    ShopItemView::Setup();
    bundleName->text = item.bundleName;
    if (goldVariant) goldVariant->SetActive(item.isGold);
    // Comes after the base Setup, which has filled the spotlight by now.
    if (item.isGold && !goldStyle.empty()) spotlight->amount->style = goldStyle;
    // The first payout is already in the spotlight. With three payouts this makes two rows, with
    // one or none it makes no row.
    for (const ShopItemPayout& payout : item.payouts | std::views::drop(1))
        bonusPayout.Create(*bonusPayouts)->Show(payout.currency, payout.quantity);
}

void BundleItemView::Describe(Fields& fields) {
    ShopItemView::Describe(fields);
    fields("bundleName", bundleName).Required();
    fields("bonusPayouts", bonusPayouts).Required();
    fields("bonusPayout", bonusPayout).Required();
    fields("goldVariant", goldVariant);
    fields("goldStyle", goldStyle);
}

// ---- Sales ----

void SaleItemView::Setup() {
    BundleItemView::Setup();
    // Hidden up front, because the early returns below leave the view without a running sale to
    // describe.
    rosette->SetActive(false);
    saleBanner->SetActive(false);
    if (!shop->sales) return;
    // Applied after the base Setup, so that the badge, decoration and payout rows made there lie
    // in the hierarchy and can take the art too.
    if (std::string art = shop->sales->GetContentPathForSale(item.saleId); !art.empty())
        DiskAssetContainer(art + "/SalesAssets").FindAndApplyToGameObjectHierarchy(&Object());
    const std::vector<SaleItem> active = shop->sales->CurrentActiveSales();
    auto sale = std::ranges::find(active, item.saleId, &SaleItem::saleID);
    if (sale == active.end()) return;
    // Rosette and banner exclude each other; a type that is neither shows none of them.
    rosette->SetActive(sale->rosetteType == RosetteType::ePercent);
    rosetteText->LocaliseWithKey(sale->valueRosetteTextID, {shop->sales->GetSalePercentage(*sale)});
    saleBanner->SetActive(sale->rosetteType == RosetteType::eGeneric);
    preExtra->Show(*sale);
    // The sale is captured by value: `active` is a local copy and is gone when the label asks for
    // the time.
    timeLeft->SetupTimerVerbose([sale = *sale] { return sale.GetEndTime(); }, TimeFormatType::LongVariable,
                                "Info[Event_Ended]", "Info[Event_EndsIn]");
}

void SaleItemView::Describe(Fields& fields) {
    BundleItemView::Describe(fields);
    fields("timeLeft", timeLeft).Required();
    fields("rosette", rosette).Required();
    fields("rosetteText", rosetteText).Required();
    fields("saleBanner", saleBanner).Required();
    fields("preExtra", preExtra).Required();
}

// ---- The piggy bank ----

void PiggyBankItemView::Setup() {
    ShopItemView::Setup();
    const Ref<IPiggyBank> bank = shop->piggyBank;
    // Without a bank the price and badges still stand, and the rest keeps the look of its prefab.
    if (!bank) return;
    fill.Show(bank);
    pig->picture = bank->IsPiggyBankFull() ? "piggy-bank-full" : "piggy-bank";
    fullLabel->SetActive(bank->IsPiggyBankFull());
}

void PiggyBankItemView::Describe(Fields& fields) {
    ShopItemView::Describe(fields);
    fill.Describe(fields);
    fields("fullLabel", fullLabel).Required();
    fields("pig", pig).Required();
}
