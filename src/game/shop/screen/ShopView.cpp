/*
 * Shows the shop's list, keeps it up to date and passes taps on to the purchase manager. Once
 * enabled, a routine polls the store and shows a waiting view until it is ready, then RefreshShop
 * builds the list. Item views are kept and reused between refreshes, and dropped when a sale or
 * piggy bank event starts or ends. A purchase runs from MakePurchase through the manager's
 * callbacks; until it has ended, such changes are put off, and the flags that hold them back are
 * cleared in OnPurchaseEnded.
 */
#include "ShopView.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/purchases/IAPManager.h"
#include "packages/BuildManager/Build.h"

static Ref<PlayerBehaviour> PlayerInShop() { return Project().Player->Model<PlayerBehaviour>(); }

void ShopView::Created() {
    shop = LevelServices::Current().metaGame->TryGetFeature<Shop>();
    purchases = Project().IAPManager;
    purchases->OnPurchaseCompleteCallback.Add(this, &ShopView::OnPurchaseComplete);
    purchases->OnPurchaseFailureCallback.Add(this, &ShopView::OnPurchaseEnded);
    purchases->OnPurchaseDeferredCallback.Add(this, &ShopView::OnPurchaseEnded);
    purchases->PurchasePresentationComplete().Add(this, &ShopView::OnPresentationComplete);
    // Sales and the piggy bank are optional features, so each is tested before its events are
    // used.
    if (shop->sales)
        for (Event<>* event : {&shop->sales->OnSaleStartCallback, &shop->sales->OnSaleEndCallback})
            event->Add(this, &ShopView::OnOffersChanged);
    if (Ref<IPiggyBank> bank = shop->piggyBank)
        for (Event<>* event : {&bank->OnPiggyBankEventStartCallback, &bank->OnPiggyBankEventEndCallback})
            event->Add(this, &ShopView::OnOffersChanged);
}

// ---- The store may not know its products yet ----

bool ShopView::IsStoreReady() const {
    return purchases->IsReady() && !purchases->IsBusy()
           && !purchases->GetGameIapService().AreAnyAdditionalProductsBeingFetched();
}

void ShopView::Enabled() { StartRoutine(ShowOnceReady()); }

void ShopView::TryReconnectToGM() { HomeServices::Current().reconnect(); }

void ShopView::Disabled() { PlaySparkleLoop(false); }

static std::string StoreName() {
    static const std::map<StoreVendor, std::string> names = {{StoreVendor::Apple, "Info[AppleStore]"},
                                                             {StoreVendor::Amazon, "Info[AmazonAppstore]"},
                                                             {StoreVendor::GooglePlay, "Info[GooglePlayStore]"}};
    // A vendor that is not in the table gets the general name.
    auto found = names.find(Build::Data().StoreVendor);
    return LocalisationUtils::GetLocalisedTextFromKey(found == names.end() ? "Info[PaymentService]" : found->second);
}

// Tries every half second until the store is ready, and sets the waiting text anew each time, as
// the connection may come or go meanwhile. It leaves before the wait, so a store that is ready at
// once shows no delay.
Routine ShopView::ShowOnceReady() {
    constexpr double secondsBetweenTries = 0.5;
    for (bool isReady = false; !isReady;) {
        isReady = IsStoreReady();
        shopActiveView->SetActive(isReady);
        shopInactiveView->SetActive(!isReady);
        if (isReady) break;
        const bool isReachable = purchases->GetGameIapService().Store().IsReachable();
        shopOpening->SetActive(isReachable);
        if (isReachable)
            shopInactiveViewText->LocaliseWithKey("Info[Shop_Opening]", {StoreName()});
        else
            shopInactiveViewText->LocaliseWithKey("Info[Purchase_NoConnection]");
        co_await Seconds(secondsBetweenTries);
    }
    RefreshShop();
}

// ---- The list ----

void ShopView::SetFocus(bool isNowFocused) {
    isFocused = isNowFocused;
    if (!isFocused) PlaySparkleLoop(false);
    // While the store is not ready there is no list to refresh; ShowOnceReady does it later.
    if (isFocused && shopActiveView->IsActive()) RefreshShop();
}

void ShopView::SetCurated(bool isCurated) {
    if (std::exchange(curated, isCurated) != isCurated) RefreshShop();
}

static std::string TemplateOf(const ShopItem& item) {
    // Later tests override earlier ones. A gold coin pack gets the gold frame, but if it is on
    // sale it ends with the sale's template, and a starter bundle with its own.
    std::string name = item.IsSpecialPack() ? "Bundle/ShopItem" : "CoinPack/ShopItem";
    if (item.isGold && !item.IsSpecialPack()) name = "CoinPack/ShopItem_CoinPack_FrameGold";
    if (item.specialType == SpecialShopItemType::ePiggy) name = "Bundle/PiggyBankShopItem";
    if (item.IsSale()) name = item.isStarterBundle ? "Bundle/StarterBundleShopItem" : "Bundle/SaleShopItem";
    return "Prefabs/UI/Shop/" + name;
}

Ref<ShopItemView> ShopView::ViewOf(const ShopItem& item) {
    // A view is found by product id and keeps the item it was made with. Changed contents under
    // the same id show only after DropItems.
    auto found = std::ranges::find_if(items, [&](auto& view) { return view->Item().productID == item.productID; });
    if (found != items.end()) return *found;
    auto view = LoadScreen<ShopItemView>(TemplateOf(item), shopItemRoot.Get());
    view->Init(item, shop);
    view->OnPurchaseAction.Add(this, &ShopView::MakePurchase);
    return items.emplace_back(view);
}

// Rebuilds the list from the current settings: picks the items, finds or makes their views, hides
// the others and puts everything in order.
void ShopView::RefreshShop() {
    shop->RefreshSettings();
    const Shop::Curated list = curated ? shop->GetCuratedItems() : Shop::Curated{shop->GetItems()};
    const int level = Project().Player->ReachedLevel();
    const std::vector<std::string>& seen = PlayerInShop()->SeenShopBundles;
    RefreshBanner();

    std::vector<Ref<ShopItemView>> shown;
    std::set<std::string> groups;  // of each only the first eligible item is shown
    for (const ShopItem& item : list.items) {
        if (!shop->IsEligible(item, level)) continue;
        // Only eligible items get this far, so one that is not eligible does not use up its group.
        // If A, B and C share a group and A is not eligible, B is shown and C is skipped. Items
        // without a group are all kept.
        if (!item.purchaseGroupID.empty() && !groups.insert(item.purchaseGroupID).second) continue;
        Ref<ShopItemView> view = ViewOf(item);
        view->RefreshIsNew(seen);
        shown.push_back(view);
    }
    // Views that are not shown now are hidden rather than destroyed, ready for a later refresh.
    for (const Ref<ShopItemView>& view : items) view->Object().SetActive(std::ranges::count(shown, view) > 0);
    // Each view in turn moves to the last place, so A, B, C end up in that order, behind the
    // banner and the hidden views.
    for (const Ref<ShopItemView>& view : shown)
        view->Object().SetSiblingIndex(int(shopItemRoot->Children().size()) - 1);
    moreOffersButton->SetActive(list.areAnyUncuratedItemsRemaining);
    // Moved after the items, so that it stands below them.
    moreOffersButton->SetSiblingIndex(int(shopItemRoot->Children().size()) - 1);
    PlaySparkleLoop(isFocused && std::ranges::any_of(list.items, &ShopItem::IsSpecialPack));
}

void ShopView::RefreshBanner() {
    Ref<IFirstPurchaseBonus> bonus = shop->firstPurchaseBonus;
    const bool isDue = bonus && bonus->CanDisplayOffer();
    // Nothing here clears `banner`. The test relies on the reference being empty once the banner
    // is destroyed, whether by the next line or by itself when its time is up.
    if (isDue == bool(banner)) return;
    if (!isDue) return banner->Object().Destroy();
    banner = LoadScreen<FirstPurchaseShopBannerView>(FirstPurchaseShopBannerView::BannerPath, shopItemRoot.Get());
    banner->Setup(bonus);
}

void ShopView::DropItems() {
    // The member is emptied before the views are destroyed, so it holds none that are on their way
    // out.
    for (const Ref<ShopItemView>& view : std::exchange(items, {})) view->Object().Destroy();
}

void ShopView::HardCleanup() {
    DropItems();
    // Sets the short list for the next visit. There is no refresh here, as it would make the views
    // again at once.
    curated = true;
}

// ---- Buying ----

void ShopView::MakePurchase(const ShopItem& item) {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    // The popup that holds this list does not count as covering it. On a menu page there is no
    // such popup, so any open one blocks the purchase.
    const bool isCovered =
        popups && popups->CurrentPopup() && popups->CurrentPopup() != Object().GetInParents<AbstractPopupController>();
    if (purchases->IsBusy() || inputLocked || isCovered) return;
    // Set before the call, so that an answer arriving during it finds the flag and can clear it.
    isPurchasing = true;
    const std::string context = PlayerInShop()->ShopContext;
    purchases->PurchaseItem(item, context.empty() ? "SHOP" : context);
    RefreshValues();
}

void ShopView::RefreshValues() {
    std::vector<std::string>& seen = PlayerInShop()->SeenShopBundles;
    // Goes through the whole list, not only the items on show, and adds each name once.
    for (const ShopItem& item : shop->GetItems())
        if (std::ranges::count(seen, item.bundleName) == 0) seen.push_back(item.bundleName);
    for (const Ref<ShopItemView>& view : items) view->RefreshIsNew(seen);
}

// Locks input until the goods have been shown, but only if the player is looking at this list;
// otherwise a purchase made elsewhere would lock it.
void ShopView::OnPurchaseComplete() { inputLocked = isFocused && IsActive(); }

void ShopView::OnPurchaseEnded() {
    inputLocked = isPurchasing = false;
    // The flags are cleared first, or OnOffersChanged would put the change off again. The exchange
    // makes several changes during one purchase lead to a single rebuild.
    if (std::exchange(hasDeferredChange, false)) OnOffersChanged();
}

void ShopView::OnPresentationComplete() {
    OnPurchaseEnded();
    RefreshShop();
    // Raised last, because a listener may close the popup that holds this view.
    OnItemPurchased.Raise();
}

// A sale that has come or gone shows in the whole list.
void ShopView::OnOffersChanged() {
    // Dropping the views now would remove the item in the middle of its purchase, so the change is
    // only noted.
    if (isPurchasing) return void(hasDeferredChange = true);
    // Switches to the full list, since a curated one might leave out the new offer.
    curated = false;
    DropItems();
    RefreshShop();
}

// ---- Sound ----

void ShopView::PlaySparkleLoop(bool isPlaying) {
    // Without a sound name the state is not touched. Otherwise a repeated call with the same value
    // stops here, so refreshing the list does not start the loop a second time.
    if (audioEventNameSparkleLoop.empty() || std::exchange(isPlayingSparkleLoop, isPlaying) == isPlaying) return;
    if (isPlaying)
        Engine::Current().sounds.Play(audioEventNameSparkleLoop);
    else
        Engine::Current().sounds.StopSound(audioEventNameSparkleLoop);
}

void ShopView::Describe(Fields& fields) {
    fields("shopItemRoot", shopItemRoot).Required();
    fields("shopActiveView", shopActiveView).Required();
    fields("shopInactiveView", shopInactiveView).Required();
    fields("shopInactiveViewText", shopInactiveViewText).Required();
    fields("shopOpening", shopOpening).Required();
    fields("moreOffersButton", moreOffersButton).Required();
    fields("audioEventNameSparkleLoop", audioEventNameSparkleLoop);
    fields.Operation("ShowMoreOffers", &ShopView::ShowMoreOffers).Required();
    fields.Operation("TryReconnectToGM", &ShopView::TryReconnectToGM).Required();
}
