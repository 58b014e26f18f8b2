/*
 * Takes a purchase from the tap to the paid-out goods and the confirmation to the store.
 * PurchaseItem only starts an attempt; its outcome comes back through the store's events, which
 * the constructor connects. A completed purchase is checked against the history, granted by a
 * granter or from a shop item, recorded, saved and reported, and then queued for presentation or
 * released at once. The transaction id ties these steps together, being both what the history is
 * searched for and a part of the payout receipt.
 */
#include "IAPManager.h"

#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/catalogue/Shop.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

// Store prices are whole millionths of the currency unit: 4990000 becomes 4.99.
static constexpr double microsPerUnit = 1e6;

IAPManager::IAPManager(GameIapService& store, Shop& shop, Player& player, PurchaseHistoryTracker& history,
                       RewardPayoutCollectionHelper& payouts)
    : store(store),
      shop(shop),
      player(player),
      history(history),
      payouts(payouts),
      presentations(payouts) {
    store.onPurchaseCompleted.Add(this, &IAPManager::OnPurchaseComplete);
    store.onPurchaseFailed.Add(this, &IAPManager::OnPurchaseFailure);
    store.onPurchaseDeferred.Add(this, &IAPManager::OnPurchaseDeferred);
    presentations.PresentationBegins.Add(this, [this](const std::string& id) {
        OnPurchaseCompleteCallback.RaiseGuarded("a listener to purchases", id);
    });
}

// ---- Buying ----

void IAPManager::PurchaseItem(const ShopItem& item, const std::string& context) {
    const std::string id = item.GetPlatformPurchaseID();
    OnTryingPurchaseCallback.RaiseGuarded("a listener to purchases", id, context);
    // Both early ends bypass OnPurchaseFailure, which would close the waiting popup: this attempt
    // has not opened one, and in the busy case it may belong to the purchase under way.
    if (!IsReady()) return EndWith(id, PurchaseFailureReason::PurchasingUnavailable, PurchaseState::ConnectionIssue);
    if (IsBusy()) return EndWith(id, PurchaseFailureReason::ExistingPurchasePending, PurchaseState::UnSuccess);
    (void)ShowLoadingUI();
    // The item goes along as JSON, and TappedItemOf reads such an item back from the completed
    // order. If the store does not take the purchase, the failure is raised by hand, so that the
    // waiting popup closes and the listeners hear of an end.
    if (!store.PurchaseProduct(id, context.empty() ? "unknown" : context, ToJson(item)))
        OnPurchaseFailure(id, PurchaseFailureReason::ProductUnavailable);
}

void IAPManager::OnPurchaseFailure(std::string purchaseId, PurchaseFailureReason reason) {
    CloseLoadingUI();
    EndWith(purchaseId, reason,
            reason == PurchaseFailureReason::UserCancelled ? PurchaseState::Cancelled : PurchaseState::UnSuccess);
}

void IAPManager::EndWith(const std::string& purchaseId, PurchaseFailureReason reason, PurchaseState state) {
    OnPurchaseFailureCallback.RaiseGuarded("a listener to purchases", purchaseId, reason);
    ShopPurchaseInfoPopup::Open(state);
}

void IAPManager::OnPurchaseDeferred(std::string purchaseId) {
    CloseLoadingUI();
    OnPurchaseDeferredCallback.RaiseGuarded("a listener to purchases", purchaseId);
    ShopPurchaseInfoPopup::Open(PurchaseState::Deferred);
}

void IAPManager::OnPurchaseComplete(const IapService::Completed& completed) {
    // A purchase that arrives by itself must not take away the waiting popup of an attempt that
    // still runs.
    if (completed.endsAttempt) CloseLoadingUI();
    Redeem(completed);
    if (!EnableDoublePurchase || !AreTestersToolsAllowed()) return;
    IapService::Completed again = completed;
    // Under its old id the repeat would be found in the history and not granted. "T1" becomes "T1
    // again", which also gives the payout a receipt of its own. The attempt has ended with the
    // first round, so the repeat must not end it again.
    again.purchase.transactionID += " again";
    again.endsAttempt = false;
    Redeem(again);
}

void IAPManager::Redeem(const IapService::Completed& completed) {
    const auto& [product, transactionID, receipt] = completed.purchase;
    if (history.HasPurchasedByTransactionID(transactionID)) {  // the store had not heard that it was granted
        // Nothing is granted here, only confirmed again. A waiting attempt still gets its end, but
        // through the event alone, without a notice on the screen.
        ConfirmOnceSaved(completed.purchase);
        if (completed.endsAttempt)
            OnPurchaseFailureCallback.RaiseGuarded("a listener to purchases", product.id,
                                                   PurchaseFailureReason::DuplicateTransaction);
        return;
    }
    // The first purchase ends the offer of its bonus.
    const auto bonusItems = IFirstPurchaseBonus::FactsOf(shop.firstPurchaseBonus).ItemsOnOffer();
    // Also makes the entry in the history, so the save requested below contains the transaction id
    // by which a second delivery is recognised.
    std::optional<GrantedPurchase> granted = RedeemProduct(completed);
    if (!granted) {  // paid for, and not confirmed: the store delivers it again at the next start
        if (completed.endsAttempt) OnPurchaseDeferred(product.id);
        return;
    }
    ConfirmOnceSaved(completed.purchase);
    // Must stay ahead of the queueing, which moves the granted item away.
    ReportRevenue(completed, granted->item, bonusItems);
    // Without a presentation no popup will land the goods, so what was held back is released right
    // here.
    if (showsPurchases)
        presentations.QueueProduct(std::move(*granted));
    else
        payouts.ReleasePayouts(granted->heldBack.items);
}

// ---- Granting ----

static std::string ReceiptOf(const IapPurchase& purchase) { return "purchase:" + purchase.transactionID; }

// Gives none where there was no order. The item is set only after the whole order has been read,
// so a half-filled one is never returned.
static std::optional<ShopItem> TappedItemOf(const IapService::Completed& completed) {
    if (completed.order.is_null()) return std::nullopt;
    std::optional<ShopItem> item;
    Guard("the order of a purchase", [&] {
        ShopItem read;
        FromJson(completed.order, read);
        item = std::move(read);
    });
    return item;
}

// Other currencies are left out: 500 coins and 3 lives give 500, and lives alone give 0.
static int CoinsIn(const ShopItem& item) {
    int coins = 0;
    for (const auto& [currency, quantity] : item.payouts)
        if (currency == ItemCurrencyId::Coin) coins += quantity;
    return coins;
}

// With equal coins the tapped item stays. 1200 now against 1000 tapped is fuller, 1000 against
// 1000 is not.
static bool IsFullerBank(const ShopItem& now, const ShopItem& tapped) {
    return now.specialType == SpecialShopItemType::ePiggy && CoinsIn(now) > CoinsIn(tapped);
}

std::optional<GrantedPurchase> IAPManager::RedeemProduct(const IapService::Completed& completed) {
    const IapPurchase& purchase = completed.purchase;
    const std::string& id = purchase.product.id;
    // The loop runs over a copy, so that a change to the list during a grant cannot upset it. The
    // first live granter that sells the id decides alone: if it refuses, neither the other
    // granters nor the shop are tried, and the purchase stays unconfirmed.
    for (const Ref<IPurchaseGranter>& granter : std::vector(granters)) {
        if (!granter || !granter->Sells(id)) continue;
        if (!granter->Grant(id, ReceiptOf(purchase))) return std::nullopt;
        Record(purchase, {.productID = id});
        // The popup is made only when its turn in the queue comes. The granter may be gone by
        // then, which counts as nothing to show.
        return GrantedPurchase{.purchaseId = id, .createPopup = [granter, id] {
                                   return granter ? granter->CreatePopup(id) : Ref<AbstractPopupController>();
                               }};
    }
    // What the player has tapped, before what the shop sells under that id by now: the sale may be over when a parent
    // agrees, or after a restart.  A piggy bank may have more in it by then.
    std::optional<ShopItem> item = TappedItemOf(completed);
    // The shop is asked if no tapped item could be read, or for a piggy bank whose purchase did
    // not end an attempt. In the first case its answer is taken as it is, even if it is none. In
    // the second it must be fuller: with 1000 coins tapped, a bank of 1200 replaces it, while one
    // of 800, or none in the shop, leaves the 1000.
    if (!item || (item->specialType == SpecialShopItemType::ePiggy && !completed.endsAttempt))
        if (auto now = shop.GetItemByPlatformPurchaseId(id); !item || (now && IsFullerBank(*now, *item)))
            item = std::move(now);
    if (item) return RedeemItem(purchase, *item);
    Log(LogLevel::Error, "[IAPManager] Redeem product failed, item can not be found for platform id " + id);
    return std::nullopt;
}

static std::vector<RewardPayout> PayoutsOf(const ShopItem& item) {
    std::vector<RewardPayout> payouts;
    for (const auto& [currency, quantity] : item.payouts)  // there may be no room for bought lives yet
        payouts.push_back({.name = currency, .quantity = quantity, .isGift = currency == ItemCurrencyId::Heart});
    return payouts;
}

std::optional<GrantedPurchase> IAPManager::RedeemItem(const IapPurchase& purchase, const ShopItem& item) {
    Reward reward = {.items = PayoutsOf(item), .type = item.GetRewardType()};
    // The payout comes before the record. Were a refused purchase in the history, its next
    // delivery would pass for a duplicate and be confirmed without any goods.
    if (payouts.GrantPayouts(reward.items, reward.type, "Info[Inbox_Shop]", ReceiptOf(purchase))
        == GrantResult::Refused)
        return std::nullopt;
    Record(purchase, item);
    return GrantedPurchase{.purchaseId = purchase.product.id, .item = item, .heldBack = std::move(reward)};
}

// The listeners come first: rules that they ask, such as those for players who have bought nothing yet, must not see
// this purchase.
void IAPManager::Record(const IapPurchase& purchase, const ShopItem& item) {
    OnItemRedeemed.RaiseGuarded("a listener to purchases", item);
    UpdatePlayerBehaviour();
    history.AddPurchase(item.productID, purchase.product.id, purchase.transactionID, TimeUtils::GetUtcNow(),
                        purchase.product.isoCurrencyCode, double(purchase.product.priceInMicros) / microsPerUnit);
    OnPurchaseRecorded.RaiseGuarded("a listener to purchases");
}

// The two marks turn on one after the other and stay on. The first purchase sets Spender and the
// level, the second sets RepeatedSpender and fires the signal, and from the third on only the date
// changes.
void IAPManager::UpdatePlayerBehaviour() {
    Ref<PlayerBehaviour> behaviour = player.Model<PlayerBehaviour>();
    behaviour->LastPurchaseDate = TimeUtils::GetUtcNow();
    if (!std::exchange(behaviour->Spender, true))
        behaviour->LevelOfFirstPurchase = player.ReachedLevel();
    else if (!std::exchange(behaviour->RepeatedSpender, true))
        Fire(RepeatedSpenderSignal{});
}

void IAPManager::ConfirmOnceSaved(const IapPurchase& purchase) {
    // The callback keeps its own copy of the purchase, since it may run long after the caller has
    // returned. If the manager is gone by then, the purchase stays unconfirmed and is delivered
    // again.
    player.RequestWriteProgressSaveDataToExternal("IAP Manager",
                                                  {.immediate = true, .whenOnDisk = [self = Ref(this), purchase] {
                                                       if (self) self->store.ConfirmPendingPurchase(purchase);
                                                   }});
}

void IAPManager::ReportRevenue(const IapService::Completed& completed, const ShopItem& item,
                               const std::map<std::string, int>& bonusItems) const {
    const auto& [product, transactionID, receipt] = completed.purchase;
    StorePurchase purchase = {.storeSpecificId = product.id,
                              .transactionID = transactionID,
                              .receipt = receipt,
                              .isoCurrencyCode = product.isoCurrencyCode,
                              .localizedPrice = double(product.priceInMicros) / microsPerUnit,
                              .shopProductId = item.productID,
                              .coins = double(CoinsIn(item)),
                              .toDollars = [this](double amount, const std::string& currency) {
                                  // Converts with the rates of the moment at which a receiver
                                  // calls it, not those at which the signal was built.
                                  return CurrencyConversionHelper::ConvertCurrency(history.ExchangeRates, currency,
                                                                                   amount, "USD");
                              }};
    RevenueSignal revenue(purchase, completed.context, /*isVerified=*/false, Build::Data().StoreVendor);
    // Set before the first signal is fired, because both carry this revenue.
    revenue.PurchaseBonusItems = bonusItems;
    Fire(revenue);
    Fire(CoinIAPMadeSignal{revenue});
}

// ---- Purchases that come by themselves ----

void IAPManager::EnableRegularPurchasingFlow() {
    // Released before the switch, so that whatever arrives during this call is still paid out
    // without popups. The other way round, it would line up for presentation.
    store.ReleaseHeldPurchases();
    showsPurchases = true;
}

void IAPManager::RestorePurchases() {
    // Switched off before the store is asked, so that restored purchases that arrive during the
    // call are covered, too.
    showsPurchases = false;
    auto end = [self = Ref(this)](bool) {
        if (self) self->showsPurchases = true;
    };
    // The end is the same for success and failure. It is called by hand if the restore does not
    // start, since otherwise later purchases would never be presented.
    if (!store.RestoreProducts(end)) end(false);
}

// ---- The waiting popup ----

// A change of scene takes the popup along, and the wait goes on in the next one: without it nobody could give up.
Task<> IAPManager::ShowLoadingUI() {
    do {
        // Looked up anew in each frame, as the scene may have changed. The first pass does not ask
        // the store whether a purchase is in progress, because PurchaseItem calls this before it
        // hands the purchase over. The loop only opens the popup; closing it is left to the
        // handlers of the outcome.
        Ref<PopupManager> popups = CurrentScene().PopupManager;
        if (popups && !loadingPopup) OpenLoadingPopup(*popups);
        co_await NextFrame();
    } while (store.IsPurchaseInProgress());
}

void IAPManager::OpenLoadingPopup(PopupManager& popups) {
    loadingPopup = LoadScreen<ShopLoadingPopup>(ShopLoadingPopup::PopupPath);
    // This only tells the store. CloseLoadingUI is called where the outcome is handled.
    loadingPopup->OnGivenUp.Add(this, [this] { store.AbandonPurchase(); });
    popups.OpenAbove(loadingPopup);
}

void IAPManager::CloseLoadingUI() {
    if (loadingPopup) loadingPopup->Close(false);
    // ShowLoadingUI opens a popup only while this is empty, so the next attempt depends on its
    // being cleared.
    loadingPopup = nullptr;
}
