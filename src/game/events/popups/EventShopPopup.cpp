/*
 * Shows the offers of an event's shop, sells them for coins and pays for a watched advert. Update
 * has the shop restock and compares its present figures with those last shown; a difference
 * rebuilds the offers. isBusy ties the rest together: while an advert runs or goods fly to the
 * balance, it holds off presses, rebuilding and closing. Buy and WatchAdAndEarn, when they
 * succeed, both end in Collect, which sets and clears it.
 */
#include "EventShopPopup.h"

#include "game/framework/Refs.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/menu/MenuServices.h"
#include "game/menu/steps/StepWaits.h"

using LocalisationUtils::GetLocalisedTextWithSingleParamFromKey;

// ---- An offer ----

void EventShopItem::Setup(const IEventShop::Offer& offer, bool isInStock) {
    quantity->text = "x" + LocalisationUtils::GetLocalisedDouble(offer.quantity);
    price->text = LocalisationUtils::GetLocalisedDouble(offer.price);
    outOfStockRibbon->SetActive(!isInStock);
}

void EventShopItem::Refuse(const std::string& reason) {
    refusal->text = reason;
    buttonAnimator->PlayFrom("Refuse", 0);
}

void EventShopItem::Describe(Fields& fields) {
    fields("goods", goods).Required();
    fields("quantity", quantity).Required();
    fields("price", price).Required();
    fields("refusal", refusal).Required();
    fields("outOfStockRibbon", outOfStockRibbon).Required();
    fields("buttonAnimator", buttonAnimator).Required();
    fields.Operation("OnBuyButtonPressed", &EventShopItem::OnBuyButtonPressed).Required();
}

// ---- The shop ----

void EventShopPopup::OnSetup() {
    MenuServices::Current().RequestAdIfAvailable(Shop().ShopAdPlacement());
    coinBalance.OnPressed.Add(this, &EventShopPopup::OpenCoinStore);
    coinBalance.ShowIn(*this);
    // Tells an advert that appeared and was broken off from one that did not appear at all;
    // WatchAdAndEarn clears the flag before it asks.
    Project().SignalBus->Subscribe<AdShownSignal>(this, [this] { isAdShown = true; });
    restockTime->SetupTimerVerbose(
        [event = event, shop = &Shop()] {
            return event ? std::max(shop->NextShopRestock() - event->Now(), Duration()) : Duration();
        },
        TimeFormatType::LongVariable, "", event->Text(restockKey));
    // Read before ShowOffers, because FitPanel then changes the panel's height and needs the full
    // one to reckon from.
    fullHeight = panel->height;
    ShowOffers();
    StartRoutine(AttractToButton());
}

void EventShopPopup::Update(float seconds) {
    PopupOf::Update(seconds);
    // While goods fly or an advert runs, the offers must not be rebuilt: Collect can start from a
    // picture inside one of the items.
    if (!TakesPresses()) return;
    Shop().RestockShop();
    if (PresentFigures() != shown) ShowOffers();
}

int EventShopPopup::QuantityForAd() const {
    return MenuServices::Current().IsAdAvailable(Shop().ShopAdPlacement()) ? Shop().QuantityForAd() : 0;
}

void EventShopPopup::ShowOffers() {
    Shop().RestockShop();
    // Taken after the restock, so that the figures match the offers below and Update does not find
    // a difference straight away.
    shown = PresentFigures();
    for (const auto& item : std::exchange(items, {})) item->Object().Destroy();
    for (const IEventShop::Offer& offer : Shop().ShopOffers()) {
        Ref<EventShopItem> item = offerTemplate.Create(*offers);
        EventSkin::Dress(item->Object(), *event);
        item->Setup(offer, Shop().IsInStock(offer));
        item->Wanted.Add(this, [this, offer, item = item.Get()] { Buy(offer, item); });
        items.push_back(item);
    }
    balance->text = std::to_string(shown.owned);
    stock->SetActive(shown.stock.has_value());
    stockText->text = GetLocalisedTextWithSingleParamFromKey(event->Text(stockKey), shown.stock.value_or(0));
    adOffer->SetActive(shown.forAd > 0);
    adText->text = GetLocalisedTextWithSingleParamFromKey(event->Text(adKey), shown.forAd);
    if (adQuantity) adQuantity->text = fmt::format("x{}", shown.forAd);
    FitPanel();
}

// Its upper edge stays.
void EventShopPopup::FitPanel() {
    // Without an advert the panel gives up its room: 900 high with 200 for the advert becomes 700.
    const float height = fullHeight - (shown.forAd > 0 ? 0 : roomForAd);
    if (height == panel->height) return;
    resizing = StartRoutine(CoroutineUtils::SmoothStepOver(0.2f, [this, from = panel->height, height](float part) {
        const float next = std::lerp(from, height, part);
        // The position is the panel's middle, so half of the lost height is added. From position 0
        // and height 900 to height 700 it moves by 100, and the top stays at 100 + 350 = 450.
        panel->y += (panel->height - next) / 2;
        panel->height = next;
    }));
}

// ---- Buying ----

void EventShopPopup::Buy(const IEventShop::Offer& offer, Ref<EventShopItem> item) {
    if (!TakesPresses()) return;
    // Done and Closed return at once and skip the sound of refusal; TooFewCoins and OutOfStock
    // break and reach it.
    switch (Shop().Buy(offer)) {
    case EventPurchase::Done: return void(StartRoutine(Collect(offer.quantity, item->Goods())));
    case EventPurchase::TooFewCoins: item->Refuse("Info[NotEnoughCoins]"); break;
    case EventPurchase::OutOfStock:
        item->Refuse(event->Text(outOfStockKey));
        stockAnimator->PlayFrom("OutOfStock", 0);
        break;
    case EventPurchase::Closed: return;
    }
    PlaySoundEffect("ui/bingoShop_outOfStock");
}

// The event pays also if the popup is gone when the advert ends.
Task<> EventShopPopup::WatchAdAndEarn() {
    if (!TakesPresses() || shown.forAd < 1) co_return;
    // What is needed after the wait is taken now: the popup may be gone by then, and its members
    // with it.
    Ref<EventShopPopup> self = this;
    Ref<SharedEvent> paying = event;
    IEventShop& shop = Shop();
    const int quantity = shown.forAd;
    isBusy = true;
    isAdShown = false;
    const bool isWatched = co_await MenuServices::Current().ads->TryShowAd(shop.ShopAdPlacement());
    // Paying comes before the test of self, and asks for the event first, as the shop is a view of
    // that same object.
    const bool isPaid = isWatched && paying && shop.PayForAd();
    if (!self) co_return;
    isBusy = false;
    if (isPaid)
        StartRoutine(Collect(quantity, adOffer));
    else if (!isAdShown)
        OnNoAdShown();
}

Routine EventShopPopup::Collect(int quantity, Ref<SceneObject> from) {
    // Set here as well, since Buy starts this without it, and WatchAdAndEarn has just cleared it.
    isBusy = true;
    co_await FlyUntil(Landing::Last, {.type = "EventShop",
                                      .start = from,
                                      .end = &balanceImage->Object(),
                                      .vfxQuantity = quantity,
                                      .imagePath = balanceImage->picture});
    isBusy = false;
}

void EventShopPopup::OpenCoinStore() {
    if (TakesPresses()) MenuServices::Current().OpenShop(coinStoreContext, "Coins");
}

void EventShopPopup::OnCloseButtonPressed() {
    // A press while busy is ignored, but EventPopup::Update asks again as long as the shop is
    // over, so the popup closes once the goods have landed. Without an event there is nothing to
    // wait for.
    if (!isBusy || !event) PopupOf::OnCloseButtonPressed();
}

Routine EventShopPopup::AttractToButton() {
    while (true) {
        co_await Seconds(intervalBetweenButtonAttractAnimations);
        if (event) PlayAttractButtonAnimation();
    }
}

// To what costs nothing, else to something that the player can have, or to more coins.
void EventShopPopup::PlayAttractButtonAnimation() {
    if (adOffer->IsActiveSelf()) return adAnimator->Play("ButtonAttract");
    std::vector<Ref<EventShopItem>> inStock, affordable;
    const int coins = MenuServices::Current().inventory->GetQuantity("Coin");
    // ShowOffers filled items in the order of ShopOffers, so the counter pairs each offer with its
    // item.
    for (std::size_t i = 0; const IEventShop::Offer& offer : Shop().ShopOffers()) {
        const Ref<EventShopItem> item = items.at(i++);
        if (!Shop().IsInStock(offer)) continue;
        inStock.push_back(item);
        if (offer.price <= coins) affordable.push_back(item);
    }
    // With 50 coins and offers at 40 and 80 in stock, the one at 40 moves; with 30 coins the coin
    // store's button does, if the screen has one.
    if (!affordable.empty())
        ListUtils::RandomElement(affordable, random)->PlayAttractButtonAnimation();
    else if (!inStock.empty() && coinStoreAnimator)
        coinStoreAnimator->Play("ButtonAttract");
}

void EventShopPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    coinBalance.Describe(fields);
    fields("offerTemplate", offerTemplate).Required();
    fields("panel", panel).Required();
    fields("roomForAd", roomForAd).Required();
    fields("offers", offers).Required();
    fields("balance", balance).Required();
    fields("balanceImage", balanceImage).Required();
    fields("stock", stock).Required();
    fields("stockText", stockText).Required();
    fields("stockAnimator", stockAnimator).Required();
    fields("restockTime", restockTime).Required();
    fields("adOffer", adOffer).Required();
    fields("adText", adText).Required();
    // Not required of a screen, so ShowOffers tests it before use.
    fields("adQuantity", adQuantity);
    fields("adAnimator", adAnimator).Required();
    fields("coinStoreAnimator", coinStoreAnimator);
    fields("stockKey", stockKey).Required();
    fields("restockKey", restockKey).Required();
    fields("outOfStockKey", outOfStockKey).Required();
    fields("adKey", adKey).Required();
    fields("coinStoreContext", coinStoreContext).Required();
    fields("intervalBetweenButtonAttractAnimations", intervalBetweenButtonAttractAnimations);
    fields.Operation("WatchAd", &EventShopPopup::WatchAd).Required();
    fields.Operation("OpenCoinStore", &EventShopPopup::OpenCoinStore);
}
