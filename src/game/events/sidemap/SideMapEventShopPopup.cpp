/*
 * Shows the side map's lives for sale, with one tile per coin offer and a separate one for the
 * advert. ShowOffers rebuilds the tiles, while Update keeps the stock and restock texts current
 * and notices when an advert comes or goes. Buying and watching both leave the payment to the
 * event and then run Collect, which flies the lives to the balance and rebuilds the tiles. The
 * flag isBusy spans the advert and the flight, and holds back further purchases, closing and the
 * rebuild in Update.
 */
#include "SideMapEventShopPopup.h"

#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/menu/IAdsFlow.h"
#include "game/menu/MenuServices.h"
#include "game/menu/steps/StepWaits.h"

using LocalisationUtils::GetLocalisedTextWithSingleParamFromKey;

static constexpr float secondsBetweenCalls = 4;  // of a button for attention

// ---- An offer ----

void SideMapShopItemView::Setup(const SideMapEvent& event, int lives, const std::string& priceText, bool isInStock) {
    livesImage->picture = event.Picture("SideMapLivesImageRel");
    quantity->text = fmt::format("x{}", lives);
    price->text = priceText;
    outOfStockText->text = event.Text("SideMapShopLivesOutOfStockLabelRel");
    outOfStockRibbon->SetActive(!isInStock);
}

// Only shows why the purchase failed; nothing is bought or changed here. The animation starts at 0
// each time, so repeated presses are each answered.
void SideMapShopItemView::Refuse(const std::string& reason) {
    refusal->text = reason;
    animator->PlayFrom("Refuse", 0);
}

void SideMapShopItemView::Describe(Fields& fields) {
    fields("livesImage", livesImage).Required();
    fields("quantity", quantity).Required();
    fields("price", price).Required();
    fields("refusal", refusal).Required();
    fields("outOfStockText", outOfStockText).Required();
    fields("outOfStockRibbon", outOfStockRibbon).Required();
    fields("animator", animator).Required();
    fields.Operation("OnButtonPressed", &SideMapShopItemView::OnButtonPressed).Required();
}

// ---- The shop ----

void SideMapEventShopPopup::OnSetup() {
    // A restock changes which tiles are sold out, so the whole list is built again.
    event->Restocked.Add(this, &SideMapEventShopPopup::ShowOffers);
    adOffer->Wanted.Add(this, [this] { (void)WatchAd(); });
    MenuServices::Current().ads->RequestAd(AdPlacements::SideMapShop, "");
    balanceImage->picture = event->Picture("SideMapLivesImageRel");
    ShowOffers();
}

bool SideMapEventShopPopup::HasAd() const {
    // Both are needed: the event must offer lives for an advert, and an advert must be ready to
    // show.
    return event->AdShopItem() && MenuServices::Current().ads->IsAdAvailableForPlacement(AdPlacements::SideMapShop);
}

void SideMapEventShopPopup::ShowOffers() {
    if (!event) return;
    // The exchange empties the member before the old tiles are destroyed, so views doesn't hold a
    // tile that is on its way out.
    for (const auto& old : std::exchange(views, {})) old->Object().Destroy();
    for (const SideMapShopItemData& item : event->ShopItems()) {
        Ref<SideMapShopItemView> view = offerTemplate.Create(*offers);
        view->Setup(*event, item.Quantity, LocalisationUtils::GetLocalisedDouble(item.PriceCoins),
                    event->IsInStock(item.Quantity));
        // The item is captured by value, since the loop's reference would not outlast this call.
        view->Wanted.Add(this, [this, item, view = view.Get()] { Buy(item, view); });
        views.push_back(view);
    }
    const auto ad = event->AdShopItem();
    // Update compares this state with HasAd to see whether the tiles are out of date.
    adOffer->Object().SetActive(HasAd());
    // The advert tile has no stock of its own here: passing true keeps its ribbon hidden, and a
    // label takes the place of a price.
    if (ad) adOffer->Setup(*event, ad->ItemData.Quantity, event->Text("SideMapShopWatchAdLabelRel"), true);
    stock->SetActive(!event->HasUnlimitedStock());
    balance->text = std::to_string(event->Lives());
}

void SideMapEventShopPopup::Update(float seconds) {
    PopupOf::Update(seconds);
    if (!event) return;
    const auto& saved = event->Saved();
    stockText->text = GetLocalisedTextWithSingleParamFromKey(event->Text("SideMapShopLivesAvailableLabelRel"),
                                                             std::to_string(saved.LivesAvailableInShop));
    // The wait is cut off at zero. With a restock date 10 seconds in the past, the difference of
    // -10 seconds is shown as 0 until the date moves on.
    restockTime->text = GetLocalisedTextWithSingleParamFromKey(
        event->Text("SideMapShopLivesRestockTimeLabelRel"),
        LocalizationManager::LocalizeTimeSpan(std::max(saved.ShopRestockDate - event->Now(), Duration()),
                                              TimeFormatType::LongVariable));
    // A rebuild sets the tile to what HasAd says, so this doesn't repeat every frame. It waits
    // while busy, because the flying lives start from a tile that a rebuild might destroy.
    if (!isBusy && HasAd() != adOffer->Object().IsActiveSelf()) ShowOffers();  // it has come meanwhile
    secondsAtRest += seconds;
    if (secondsAtRest >= secondsBetweenCalls) Attract();
}

void SideMapEventShopPopup::Attract() {
    // Reset even if no button can be sold, so the next try comes after the full pause and not in
    // the next frame.
    secondsAtRest = 0;
    if (adOffer->Object().IsActive()) return adOffer->PlayAttractButtonAnimation();
    // Tile i belongs to shop item i, as ShowOffers adds them in that order. The first one in stock
    // is chosen: with the first sold out and the second not, the second moves.
    for (std::size_t i = 0; i < views.size(); ++i)
        if (event->IsInStock(event->ShopItems()[i].Quantity)) return views[i]->PlayAttractButtonAnimation();
}

void SideMapEventShopPopup::Buy(SideMapShopItemData item, Ref<SideMapShopItemView> view) {
    if (isBusy || IsClosing() || !event || !event->IsActive()) return;
    using enum SideMapShopItemPurchaseResult;
    // The event decides and takes the payment; the popup only shows the outcome. Results not named
    // below end silently.
    switch (event->TryPurchaseSideMapShopItem(item)) {
    case Success: return void(StartRoutine(Collect(item.Quantity, view)));
    case NotEnoughCoins: return view->Refuse("Info[NotEnoughCoins]");
    case OutOfStock: return view->Refuse(event->Text("SideMapShopLivesOutOfStockLabelRel"));
    default: return;
    }
}

Task<> SideMapEventShopPopup::WatchAd() {
    if (isBusy || IsClosing() || !event || !event->AdShopItem()) co_return;
    // The popup may be closed while the advert runs, so self is tested after the wait before any
    // member is touched.
    Ref<SideMapEventShopPopup> self = this;
    Ref<SideMapEvent> map = event;  // which pays even if the popup is gone by then
    // Read before the wait, so that the signal and the flight use the quantity offered when the
    // button was pressed.
    const int lives = event->AdShopItem()->ItemData.Quantity;
    isBusy = true;
    const bool isWatched = co_await MenuServices::Current().ads->TryShowAd(AdPlacements::SideMapShop);
    // The claim is made only after a watched advert, and its result can still refuse the lives.
    const bool isPaid = isWatched && map && map->TryClaimSideMapAdShopItem() == SideMapShopItemPurchaseResult::Success;
    if (isPaid) {
        // Reported before the test of self, so a claim that was paid is counted even when the
        // popup has gone.
        GiftClaimedSignal claimed{.Context = map->AnalyticName()};
        claimed.AddPayout("SideMapTickets", lives);
        Fire(claimed);
    }
    if (!self) co_return;
    isBusy = false;
    if (isPaid) StartRoutine(Collect(lives, adOffer));
}

// Plays the flight for lives that the event has already granted. The new balance is written by
// ShowOffers once the last one has landed, so the number changes as they arrive.
Routine SideMapEventShopPopup::Collect(int lives, Ref<SideMapShopItemView> view) {
    isBusy = true;
    co_await FlyUntil(Landing::Last, {.type = "EventShop",
                                      .start = &view->LivesObject(),
                                      .end = &balanceImage->Object(),
                                      .vfxQuantity = lives,
                                      .imagePath = balanceImage->picture});
    isBusy = false;
    ShowOffers();
}

void SideMapEventShopPopup::OnCloseButtonPressed() {
    // Closing waits for the advert or flight to finish. Without an event the popup can be closed
    // at any time, so that a busy flag left set can't trap the player.
    if (!isBusy || !event) PopupOf::OnCloseButtonPressed();
}

void SideMapEventShopPopup::Describe(Fields& fields) {
    PopupOf::Describe(fields);
    fields("balance", balance).Required();
    fields("balanceImage", balanceImage).Required();
    fields("stock", stock).Required();
    fields("stockText", stockText).Required();
    fields("restockTime", restockTime).Required();
    fields("offers", offers).Required();
    fields("offerTemplate", offerTemplate).Required();
    fields("adOffer", adOffer).Required();
}
