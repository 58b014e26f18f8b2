/*
 * Fills the shop's shelf items and runs three popups: the shop, the notice that an item is too
 * dear, and the offer to double the last level's stickers for an advert. The popups hold no
 * balance of their own: they read it from the event and change it through the event's methods. A
 * purchase goes from an item's OnWanted to Buy, then through the progress bar to OnProgressShown.
 * The bar and the advert finish later, when popup or event may be gone, so what follows them tests
 * its refs first.
 */
#include "CollectShopPopups.h"

#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/menu/IAdsFlow.h"
#include "game/menu/MenuServices.h"

using LocalisationUtils::GetLocalisedDouble;

static constexpr std::size_t itemsOnAShelf = 3;

// ---- An item ----

void CollectShopItem::Setup(const CollectShopItemData& sold, const CollectShopEvent& event) {
    // A copy, so that Buy can ask for the item later without relying on the pack it came from.
    item = sold;
    EventSkin::Dress(Object(), event);
    shopItemView->Show(item.ItemId, item.Quantity);
    priceLabel->text = GetLocalisedDouble(item.Price);
    // The clip follows the event's record of purchases, so an item bought earlier appears as
    // bought when the shop is opened again.
    animator->Play(event.IsPurchased(item) ? "Purchased" : "NotPurchased");
}

void CollectShopItem::Describe(Fields& fields) {
    fields("priceLabel", priceLabel).Required();
    fields("shopItemView", shopItemView).Required();
    fields("animator", animator).Required();
    fields.Operation("OnPressPurchaseItem", &CollectShopItem::OnPressPurchaseItem).Required();
}

// ---- The shop ----

void CollectShopEventPopup::OnSetup() {
    outcome = "";
    const ShopItemPack& pack = event->GetShopItemPack();
    // The first three go on the first shelf and all others on the second: of five items, indexes 0
    // to 2 and then 3 and 4. at() throws if the prefab has too few shelves.
    for (std::size_t i = 0; i < pack.PackItems.size(); ++i)
        AddItem(pack.PackItems[i], *shopItemsContainers.at(i < itemsOnAShelf ? 0 : 1));
    std::vector<RewardPayout> rewards;
    for (const CollectShopItemData& item : pack.RewardItems) rewards.push_back(item.ToRewardPayout());
    rewardTooltip->Setup(rewards);
    starsProgressBar->Show(event->NumberOfPurchasedItems(), int(pack.PackItems.size()));
    UpdateVisuals();
    CountTo(event->EndTime, event->Text("EventEndsInLabelRel"), event->Text("EventEndedLabelRel"));
}

void CollectShopEventPopup::AddItem(const CollectShopItemData& item, SceneObject& shelf) {
    Ref<CollectShopItem> view = shopItemTemplate.Create(shelf);
    view->Setup(item, *event);
    view->OnWanted.Add(this, [this, view] { Buy(view); });
}

void CollectShopEventPopup::UpdateVisuals() {
    stickerAmountLabel->text = GetLocalisedDouble(event->GetCurrentCurrency());
}

void CollectShopEventPopup::Buy(Ref<CollectShopItem> item) {
    // A bought item can still be pressed, as nothing here disables its view; such presses end
    // here.
    if (IsClosing() || event->IsPurchased(item->Item())) return;
    // A balance equal to the price is enough: 10 stickers buy an item for 10, while one for 11
    // leads to the other popup.
    if (event->GetCurrentCurrency() < item->Item().Price) {
        event->OpenPopup<CollectShopNotEnoughStickersPopup>("ShopPopup");
        return Close(false);
    }
    if (!event->HandlePurchaseOfShopItem(item->Item())) return;
    item->PlayPurchase();
    UpdateVisuals();
    // Set before FillTo, because its callback clears the flag. The callback carries the count as
    // of this purchase, which tells it whether another one has followed.
    isProgressBarAnimating = true;
    const int bought = event->NumberOfPurchasedItems();
    starsProgressBar->FillTo(bought, int(event->GetShopItemPack().PackItems.size()), [self = Ref(this), bought] {
        if (self) self->OnProgressShown(bought);
    });
}

void CollectShopEventPopup::OnProgressShown(int bought) {
    // If the fill for the first item reports 1 when two are already bought, it stops here and the
    // flag stays set until the report for 2.
    if (!event || bought < event->NumberOfPurchasedItems()) return;  // it goes on to the next item
    // Must be cleared before the call below, since OnCloseButtonPressed does nothing while it is
    // set.
    isProgressBarAnimating = false;
    if (event->GetNormalisedProgress() < 1) return;
    event->OpenShop("ShopPopup");  // which now has the hamper
    OnCloseButtonPressed();
}

void CollectShopEventPopup::OnCloseButtonPressed() {
    // Closing waits for the bar, so that OnProgressShown can still lead on to the hamper. Without
    // an event it is let through at once, because OnProgressShown then returns early and would
    // never clear the flag.
    if (!isProgressBarAnimating || !event) PopupOf::OnCloseButtonPressed();
}

void CollectShopEventPopup::InitWithSpoofData() {
    // Comes before the base call, so that whatever that reads from the event is already made up.
    if (Ref<CollectShopEvent> sample = SampleOf<CollectShopEvent>()) sample->MakeUpStickersFor(*this);
    PopupOf::InitWithSpoofData();
}

void CollectShopEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("shopItemTemplate", shopItemTemplate).Required();
    fields("shopItemsContainers", shopItemsContainers).Required();
    fields("stickerAmountLabel", stickerAmountLabel).Required();
    fields("starsProgressBar", starsProgressBar).Required();
    fields("rewardTooltip", rewardTooltip).Required();
    fields.Operation("ShowRewards", &CollectShopEventPopup::ShowRewards).Required();
}

// ---- Too dear ----

void CollectShopNotEnoughStickersPopup::OnSetup() {
    description->text = event->TextWithSticker("NotEnoughStickersDescriptionLabelRel");
    // Buy has closed the shop, so closing this popup brings it back, unless the player chose to
    // play.
    OnPopupClosingBegins.Add(this, [this] {
        if (event && !isPlayWanted) event->OpenShop("CollectEvent_NotEnoughStickersPopup");
    });
}

void CollectShopNotEnoughStickersPopup::PressedPlay() {
    // Set before closing starts, as the handler from OnSetup reads it then.
    isPlayWanted = true;
    CloseAndPlay();
}

void CollectShopNotEnoughStickersPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("description", description).Required();
    fields.Operation("PressedPlay", &CollectShopNotEnoughStickersPopup::PressedPlay).Required();
}

// ---- Twice as many ----

void CollectShopEventDoubleCurrencyPopup::OnSetup() {
    // Kept apart from the event's count, which the flight on the home screen sets to 0; Report
    // needs the amount that was offered.
    bonusCurrency = event->CollectedCurrency;
    currencyAmount->text = GetLocalisedDouble(bonusCurrency);
    currencyDoubledAmount->text = GetLocalisedDouble(2 * bonusCurrency);
    adButtonText->text = event->Text("CollectShopWatchAdToDoubleRel");
    for (const auto& object : doubledStateObjects) object->SetActive(false);
    MenuServices::Current().RequestAdIfAvailable(AdPlacements::CollectShopEventDoubleUp);
}

Task<> CollectShopEventDoubleCurrencyPopup::WatchAd() {
    // The exchange comes last: it marks the advert as running only if the other tests pass, and a
    // second press meanwhile finds true and leaves.
    if (isDoubled || IsClosing() || std::exchange(isWatching, true)) co_return;
    // Both refs are taken before the wait, since members are out of reach if the popup goes away
    // during the advert. The stickers are doubled before self is tested, so a watched advert
    // counts even then.
    Ref<CollectShopEventDoubleCurrencyPopup> self = this;
    Ref<CollectShopEvent> shop = event;
    const bool isWatched = co_await MenuServices::Current().ads->TryShowAd(AdPlacements::CollectShopEventDoubleUp);
    if (isWatched && shop) shop->DoubleCollectedCurrency();
    if (!self) co_return;
    isWatching = false;
    if (isWatched)
        ShowDoubled();
    else
        OnCloseButtonPressed();
}

void CollectShopEventDoubleCurrencyPopup::ShowDoubled() {
    isDoubled = true;
    for (const auto& object : normalStateObjects) object->SetActive(false);
    for (const auto& object : doubledStateObjects) object->SetActive(true);
}

void CollectShopEventDoubleCurrencyPopup::Report() {
    static constexpr auto tokens = "CollectedTokens";
    // With 8 stickers this reports 8 after an advert and 0 without one. The gift signal follows
    // only after an advert, with two payouts of 8 that make up the 16 shown.
    Fire(CollectShopEventAsPopupShownSignal{context,
                                            AdPlacements::CollectShopEventDoubleUp,
                                            {{tokens, isDoubled ? bonusCurrency : 0}},
                                            isDoubled ? "AdWatched" : "PopupClosed"});
    if (!isDoubled) return;
    GiftClaimedSignal claimed = {.Context = context, .BonusGiftOffered = true, .BonusGiftRedeemed = true};
    for (int part = 0; part < 2; ++part) claimed.AddPayout(tokens, bonusCurrency);  // the reward, and its bonus
    Fire(claimed);
}

void CollectShopEventDoubleCurrencyPopup::InitWithSpoofData() {
    Ref<CollectShopEvent> sample = SampleOf<CollectShopEvent>();
    if (!sample) return;
    sample->MakeUpStickersFor(*this);
    // This count is not part of the saved data that MakeUpStickersFor replaces, so it is swapped
    // for the base call and put back afterwards.
    const int collected = std::exchange(sample->CollectedCurrency, 8);
    PopupOf::InitWithSpoofData();
    sample->CollectedCurrency = collected;
}

void CollectShopEventDoubleCurrencyPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("normalStateObjects", normalStateObjects).Required();
    fields("doubledStateObjects", doubledStateObjects).Required();
    fields("currencyAmount", currencyAmount).Required();
    fields("currencyDoubledAmount", currencyDoubledAmount).Required();
    fields("adButtonText", adButtonText).Required();
    fields.Operation("WatchAd", &CollectShopEventDoubleCurrencyPopup::WatchAd).Required();
}
