/*
 * Runs the ticket shop of a bingo: its rows of offers, the reward for an advert and the way back
 * to the card. UpdateVisuals redraws stock, balance and offers from the event, and runs at setup,
 * on showing, when a restock is due and when a ticket flight ends. A purchase or a watched advert
 * changes the event first, then flies tickets to the counter. closeLock is shared by all presses:
 * it is set when an advert or a flight begins, and buying, closing, the advert and the coin store
 * all refuse while it is on.
 */
#include "BingoEventShopPopup.h"

#include "BingoEventPopup.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/menu/MenuServices.h"

// ---- An offer ----

void BingoShopItem::Setup(const BingoEvent& event, const BingoShopItemData& offer) {
    EventSkin::Dress(Object(), event);
    quantity->text = "x" + LocalisationUtils::GetLocalisedDouble(offer.CurrencyAmount);
    price->text = LocalisationUtils::GetLocalisedDouble(offer.Price);
    outOfQuantityRibbon->SetActive(!event.IsInStock(offer));
}

void BingoShopItem::ShowNotEnough(BingoEvent::Purchase reason) {
    // Any reason but TooFewCoins shows the token notice, so OutOfStock does too.
    SceneObject& notice = reason == BingoEvent::Purchase::TooFewCoins ? *notEnoughCoinsObj : *notEnoughTokensObj;
    notice.SetActive(false);
    notice.SetActive(true);  // its clip begins anew
}

void BingoShopItem::Describe(Fields& fields) {
    fields("currencyImage", currencyImage).Required();
    fields("quantity", quantity).Required();
    fields("price", price).Required();
    fields("outOfQuantityRibbon", outOfQuantityRibbon).Required();
    fields("notEnoughCoinsObj", notEnoughCoinsObj).Required();
    fields("notEnoughTokensObj", notEnoughTokensObj).Required();
    fields("buttonAnimator", buttonAnimator).Required();
    fields.Operation("OnBuyButtonPressed", &BingoShopItem::OnBuyButtonPressed).Required();
}

// ---- The shop ----

void BingoEventShopPopup::OnSetup() {
    MenuServices::Current().RequestAdIfAvailable(AdPlacements::BingoShopAdReward);
    coinBalance.OnPressed.Add(this, &BingoEventShopPopup::OpenCoinStore);
    OnPopupClosed.Add(&coinBalance, &PopupCoinBalance::Release);
    // The time left is cut off at zero: 15 minutes before the restock it gives 15 minutes, and one
    // minute after it zero, not minus one. It is zero also once the event is gone.
    restockTimer->SetupTimerVerbose(
        [shown = event] { return shown ? std::max(shown->NextShopRestock() - shown->Now(), Duration()) : Duration(); },
        TimeFormatType::LongVariable, "", event->Text("BingoShopCurrencyRestockRel"));
    watchAdButtonLabel->text =
        event->TextWith("BingoShopWatchAdRel", event->CurrentSegmentation().BingoCurrencyEarnedPerAd);
    UpdateVisuals();
    StartRoutine(AttractToButton());
}

void BingoEventShopPopup::Show() {
    EventPopup::Show();
    coinBalance.Show();
    if (event) UpdateVisuals();  // the player may come from the coin store
}

void BingoEventShopPopup::Update(float seconds) {
    EventPopup::Update(seconds);
    // This is asked on each update, so it relies on RestockShop moving NextShopRestock past Now;
    // otherwise the offers would be rebuilt every frame.
    if (event && event->Now() >= event->NextShopRestock()) UpdateVisuals();
}

void BingoEventShopPopup::UpdateVisuals() {
    // Comes before the labels and rows, which read the stock that it renews.
    event->RestockShop();
    const bool isLimited = !event->AreTicketsUnlimited();
    stock->SetActive(isLimited);
    ticketsAvailableLabel->text = event->TextWith("BingoShopCurrencyAvailableRel", event->AvailableCurrencyInShop());
    currencyBalanceLabel->text = std::to_string(event->Collected());
    watchAdButton->SetActive(event->CanWatchAd());
    SetupShopItems();
    closeLock = false;
}

void BingoEventShopPopup::SetupShopItems() {
    // The list is emptied before its old rows are destroyed, so items doesn't hold a row that is
    // going.
    for (const auto& item : std::exchange(items, {})) item->Object().Destroy();
    const auto& offers = event->CurrentSegmentation().BingoCurrencyCoinOffers;
    // Row i belongs to offer i, and Buy uses the same index for both lists. Each handler keeps its
    // own copy of i.
    for (int i = 0; i < int(offers.size()); ++i) {
        items.push_back(shopItemPrefab.Create(*shopItemsContainer));
        items.back()->Setup(*event, offers[std::size_t(i)]);
        items.back()->OnWanted.Add(this, [this, i] { Buy(i); });
    }
}

void BingoEventShopPopup::Buy(int offerIndex) {
    if (!event || closeLock || IsClosing()) return;
    // The offer is copied and the row held by its own Ref, so neither depends on the lists staying
    // as they are during the purchase.
    const BingoShopItemData offer = event->CurrentSegmentation().BingoCurrencyCoinOffers.at(std::size_t(offerIndex));
    const Ref<BingoShopItem> item = items.at(std::size_t(offerIndex));
    const BingoEvent::Purchase result = event->BuyCurrency(offer);
    if (result != BingoEvent::Purchase::Done) {
        // Only a lack of stock highlights the count of available tickets; too few coins brings
        // just the sound and the row's notice.
        if (result == BingoEvent::Purchase::OutOfStock) availableTokensAnimator->Play("NotEnoughTokensHighlight");
        PlaySoundEffect("ui/bingoShop_outOfStock");
        return item->ShowNotEnough(result);
    }
    Fire(CurrencySpentSignal{offer.Price, "BingoShopPopup", "BingoTickets", offer.CurrencyAmount, 0});
    FlyTickets("EventShop", item->CurrencyImage(), offer.CurrencyAmount);
}

void BingoEventShopPopup::FlyTickets(const char* type, Ref<SceneObject> from, int quantity) {
    // OnEnded clears it through UpdateVisuals, which also brings the new balance to the label.
    closeLock = true;
    CurrentScene().CollectionManager->CollectItem({.type = type,
                                                   .start = from,
                                                   .end = currencyImage,
                                                   .vfxQuantity = quantity,
                                                   .OnEnded =
                                                       [self = Ref(this)] {
                                                           if (self && self->event) self->UpdateVisuals();
                                                       },
                                                   .imagePath = event->GetCollectibleSprite()});
}

void BingoEventShopPopup::WatchAd() {
    if (!event || closeLock || IsClosing() || !event->CanWatchAd()) return;
    // Set before the task starts, so a second press can't ask for another advert.
    closeLock = true;
    (void)WatchAdAndEarn();
}

// An advert may outlast the popup.
Task<> BingoEventShopPopup::WatchAdAndEarn() {
    // After the await this may be gone, so the code from there on uses only these locals and
    // checks them first.
    Ref<BingoEventShopPopup> self = this;
    Ref<BingoEvent> bingo = event;
    const int earned = bingo->CurrentSegmentation().BingoCurrencyEarnedPerAd;
    const bool isWatched = co_await MenuServices::Current().ads->TryShowAd(AdPlacements::BingoShopAdReward);
    // The tickets are credited even if the popup has closed, as long as the event is there.
    if (isWatched && bingo) {
        bingo->AddCurrencyForAdWatched();
        Fire(GiftClaimedSignal{.Context = "BingoShopPopup",
                               .BoostsAdded = {{"BingoTokens", earned}},
                               .BonusGiftOffered = true,
                               .BonusGiftRedeemed = true});
    }
    if (!self) co_return;
    // Opens the lock for an advert that wasn't watched; after a watched one FlyTickets sets it
    // again at once.
    self->closeLock = false;
    if (isWatched && bingo) self->FlyTickets("BingoEventCurrency", self->watchAdButton, earned);
}

void BingoEventShopPopup::OpenCoinStore() {
    if (!closeLock && !IsClosing()) MenuServices::Current().OpenShop("bingo_event_buy_more_coins", "Coins");
}

void BingoEventShopPopup::OnCloseButtonPressed() {
    if (closeLock || IsClosing()) return;
    if (!IsOver()) event->OpenPopup<BingoEventPopup>("BingoEvent_ShopPopup");
    EventPopup::OnCloseButtonPressed();
}

Routine BingoEventShopPopup::AttractToButton() {
    while (true) {
        co_await Seconds(intervalBetweenButtonAttractAnimations);
        // The advert's button goes first; a random row is chosen only while it is hidden. The
        // check for an empty list keeps RandomElement from choosing among nothing.
        if (watchAdButton->IsActiveSelf())
            watchAdButtonAnimator->Play("ButtonAttract");
        else if (!items.empty())
            ListUtils::RandomElement(items, random)->PlayAttractButtonAnimation();
    }
}

void BingoEventShopPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    coinBalance.Describe(fields);
    fields("shopItemPrefab", shopItemPrefab).Required();
    fields("shopItemsContainer", shopItemsContainer).Required();
    fields("watchAdButton", watchAdButton).Required();
    fields("currencyImage", currencyImage).Required();
    fields("stock", stock).Required();
    fields("currencyBalanceLabel", currencyBalanceLabel).Required();
    fields("ticketsAvailableLabel", ticketsAvailableLabel).Required();
    fields("watchAdButtonLabel", watchAdButtonLabel).Required();
    fields("restockTimer", restockTimer).Required();
    fields("availableTokensAnimator", availableTokensAnimator).Required();
    fields("watchAdButtonAnimator", watchAdButtonAnimator).Required();
    fields("intervalBetweenButtonAttractAnimations", intervalBetweenButtonAttractAnimations);
    fields.Operation("WatchAd", &BingoEventShopPopup::WatchAd).Required();
    fields.Operation("OpenCoinStore", &BingoEventShopPopup::OpenCoinStore).Required();
}
