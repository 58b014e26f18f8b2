/*
 * Carries a purchase between the game and the store, from the request to the confirmation. One
 * attempt at most is open; PurchaseProduct sets it and stores its order, and whichever of
 * completion, failure, deferral or abandonment comes first takes it away and raises the event. A
 * purchase without an attempt gets its order back from the stored list, and deliveries of this run
 * are remembered by transaction until they are confirmed. Exchange rates are kept in a data store
 * too and fetched anew once they are a day old.
 */
#include "IapService.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.IAP.IapService");
static constexpr std::int64_t secondsPerDay = 86400;

// The initialisers run in the order in which the class declares the members: stores needs
// surroundings, and the three data stores need stores. Keep that order there.
IapService::IapService(Surroundings given)
    : surroundings(std::move(given)),
      stores(surroundings.fileSystem, surroundings.encryptedFileSystem),
      exchangeRates(stores.RegisterDeviceStorage<ExchangeRatesDataStore>()),
      deferred(stores.RegisterDeviceStorage<DeferredPurchasesDataStore>()),
      orders(stores.RegisterDeviceStorage<OrdersDataStore>()) {}

// ---- The store becomes ready ----

void IapService::OnInitialized() {
    // Set before the event, so that a listener can look up products or buy from inside it.
    isInitialized = true;
    onInitialized.RaiseGuarded("a listener to the store");
}

void IapService::OnInitializeFailed(InitializationFailureReason reason, const std::string& message) {
    static const std::map<InitializationFailureReason, std::string> explanations = {
        {InitializationFailureReason::PurchasingUnavailable, "Billing disabled!"},
        {InitializationFailureReason::NoProductsAvailable, "No products available for purchase!"},
        {InitializationFailureReason::AppNotKnown,
         "Is your App correctly uploaded on the relevant publisher console?"}};
    // isInitialized stays false, so GetProduct gives null and PurchaseProduct and RestoreProducts
    // refuse.
    debug.Error("Billing failed to initialize! {} {}", explanations.at(reason), message);
}

const IapProduct* IapService::GetProduct(const std::string& productId) const {
    return isInitialized ? surroundings.store.Find(productId) : nullptr;
}

std::string IapService::GetProductPriceString(const std::string& productId) const {
    const IapProduct* product = GetProduct(productId);
    return product ? product->localizedPriceString : "";
}

std::int64_t IapService::GetProductPrice(const std::string& productId) const {
    const IapProduct* product = GetProduct(productId);
    return product ? product->priceInMicros : 0;
}

// ---- Buying ----

// The store may answer before its own call returns.
bool IapService::PurchaseProduct(const std::string& productId, std::string context, Json order) {
    if (IsPurchaseOrRestoreInProgress() || !GetProduct(productId)) return false;
    // Must be set before the store is called: an answer from within InitiatePurchase would find no
    // attempt to end, and the attempt set afterwards would block further purchases.
    attempt = Attempt{productId, std::move(context), order};
    // Stored before the store is asked, so that a purchase which arrives only after a restart can
    // still find its order.
    orders->Orders[productId].push_back(std::move(order));
    stores.Commit(orders);
    surroundings.store.InitiatePurchase(productId);
    return true;
}

// Whatever else arrives meanwhile, from an earlier run perhaps, does not end the attempt.
std::optional<IapService::Attempt> IapService::TakeAttempt(const std::string& productId) {
    if (!attempt || attempt->productId != productId) return std::nullopt;
    // The exchange empties the attempt; a plain move would leave the optional engaged, and the
    // purchase would still count as in progress.
    return std::exchange(attempt, std::nullopt);
}

void IapService::AbandonPurchase() {
    if (!attempt) return;
    debug.Info("The store has not answered about {}", attempt->productId);
    // Cleared before the event, so that a listener can start another purchase at once. The order
    // stays stored, and FindOrder can give it to the purchase should that still arrive.
    const Attempt ended = *std::exchange(attempt, std::nullopt);
    onPurchaseDeferred.RaiseGuarded("a listener to purchases", ended.productId);
}

void IapService::ConfirmPendingPurchase(const IapPurchase& purchase) {
    // The store comes first: if the run ends between the two steps, a spare order is left over.
    // The other way round, the purchase would come again without its order.
    surroundings.store.ConfirmPendingPurchase(purchase.transactionID);
    if (auto delivery = unconfirmed.extract(purchase.transactionID))
        ForgetOrder(delivery.mapped().productId, delivery.mapped().order);
}

// Removes one match by value, the last: taking A from [A, B, A] leaves [A, B]. The base of a
// reverse iterator lies one behind its element, hence the std::next.
static void EraseLast(std::vector<Json>& list, const Json& order) {
    auto found = std::find(list.rbegin(), list.rend(), order);
    if (found != list.rend()) list.erase(std::next(found).base());
}

Json IapService::FindOrder(const std::string& productId) const {
    auto found = orders->Orders.find(productId);
    if (found == orders->Orders.end()) return {};
    // Works on a copy, so the stored list stays whole until a confirmation or a failure. With [A,
    // B] stored and B held by an unconfirmed delivery of this product, the answer is A.
    std::vector<Json> open = found->second;
    for (const auto& [transaction, delivery] : unconfirmed)
        if (delivery.productId == productId) EraseLast(open, delivery.order);
    return open.empty() ? Json() : open.back();
}

void IapService::ForgetOrder(const std::string& productId, const Json& order) {
    auto found = orders->Orders.find(productId);
    if (found == orders->Orders.end()) return;
    EraseLast(found->second, order);
    if (found->second.empty()) orders->Orders.erase(found);
    stores.Commit(orders);
}

void IapService::ProcessPurchase(const IapPurchase& purchase) {
    // A held purchase leaves the attempt open and takes no order until ReleaseHeldPurchases sends
    // it through here again.
    if (holdsPurchases) return held.push_back(purchase);
    debug.Info("Purchase OK: {}", purchase.product.id);
    const auto ended = TakeAttempt(purchase.product.id);
    const auto known = unconfirmed.find(purchase.transactionID);  // the store may deliver it again
    // The attempt's own order wins, then the one this transaction had before. Without that second
    // step a repeated delivery would take a stranger's order: with [A, B] stored and B already
    // given to this transaction, FindOrder would answer A.
    const Json order = ended                        ? ended->order
                       : known != unconfirmed.end() ? known->second.order
                                                    : FindOrder(purchase.product.id);
    // Noted before the event, because a listener may confirm from inside it and
    // ConfirmPendingPurchase needs the entry to drop the order.
    unconfirmed[purchase.transactionID] = {purchase.product.id, order};
    // Filling isDeferred also removes the noted deferral, so a repeated delivery reports false.
    onPurchaseCompleted.RaiseGuarded("a listener to purchases",
                                     {.purchase = purchase,
                                      .context = ended ? ended->context : "",
                                      .order = order,
                                      .endsAttempt = ended.has_value(),
                                      .isDeferred = DetectAndRemoveDeferredPurchase(purchase.product.id)});
}

void IapService::ReleaseHeldPurchases() {
    // Cleared first, or ProcessPurchase would put each purchase back. The loop owns the list it
    // took, so a listener that holds purchases again does not disturb it.
    holdsPurchases = false;
    for (const IapPurchase& purchase : std::exchange(held, {})) ProcessPurchase(purchase);
}

void IapService::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason,
                                  const std::string& message) {
    debug.Info("Purchase failed: {} {} {}", productId, PrintJson(ToJson(reason)), message);
    DetectAndRemoveDeferredPurchase(productId);
    const auto ended = TakeAttempt(productId);
    // Without an attempt, the latest order that no delivery holds counts as the failed one, and no
    // event goes out.
    ForgetOrder(productId, ended ? ended->order : FindOrder(productId));
    if (!ended) return;
    onPurchaseFailed.RaiseGuarded("a listener to purchases", productId, reason);
}

bool IapService::RestoreProducts(std::function<void(bool success)> onRestored) {
    if (!isInitialized || IsPurchaseOrRestoreInProgress()) return false;
    // Set before the call, as the store may answer within it, which TestStore does. Set
    // afterwards, the flag would stay true and block purchases. It is cleared before onRestored,
    // so that the callback may buy.
    isRestoring = true;
    surroundings.store.RestoreTransactions([self = Ref(this), onRestored = std::move(onRestored)](bool success) {
        if (!self) return;
        self->isRestoring = false;
        onRestored(success);
    });
    return true;
}

// ---- Purchases that wait for approval ----

void IapService::OnDeferred(const std::string& productId) {
    debug.Info("Purchase deferred: {}", productId);
    deferred->DeferredPurchaseTimes[productId] = Now();
    stores.Commit(deferred);
    // Without an open attempt the deferral is only noted. The order stays stored for the purchase
    // that an approval brings.
    if (TakeAttempt(productId)) onPurchaseDeferred.RaiseGuarded("a listener to purchases", productId);
}

bool IapService::DetectAndRemoveDeferredPurchase(const std::string& productId) {
    const auto found = deferred->DeferredPurchaseTimes.extract(productId);
    if (!found) return false;
    stores.Commit(deferred);
    // The note is gone either way; only the age decides. Deferred at 1,000,000, a purchase counts
    // up to and including 1,086,400.
    return Now() <= found.mapped() + secondsPerDay;
}

// ---- Exchange rates ----

const ExchangeRates* IapService::CurrencyExchangeRates() const {
    return exchangeRates->ExchangeRates ? &*exchangeRates->ExchangeRates : nullptr;
}

static std::optional<ExchangeRates> ReadExchangeRates(const std::string& body) {
    try {
        ExchangeRates rates;
        FromJson(ParseJson(body), rates);
        return rates;
    } catch (const DataError& error) {
        debug.Warn("The exchange rates can't be read: {}", error.what());
        return std::nullopt;
    }
}

Task<> IapService::GetExchangeRates() {
    const ExchangeRates* known = CurrencyExchangeRates();
    // The age counts from the timestamp within the answer, not from the moment of the fetch. An
    // answer without one keeps 0 and is fetched again at the next call.
    if (known && Now() < known->timestamp + secondsPerDay) co_return;
    if (!surroundings.connectivityService.ConnectionStatus()) co_return;
    HttpRequestBuilder request;
    request.WithUrl("https://exchange-rates." + surroundings.baseDomain + "/latest.json").WithTimeoutSeconds(5).Get();
    const HttpResponse response = co_await surroundings.requestProvider.SendRequest(request.Build());
    surroundings.connectivityService.ProcessResponse(request, &response, 0);
    auto rates = response.Success() ? ReadExchangeRates(response.Body) : std::nullopt;
    // The rates known so far stay in place when the request fails or its answer can't be read.
    if (!rates) {
        debug.Info("Failed to retrieve exchange rates");
        co_return;
    }
    exchangeRates->ExchangeRates = std::move(rates);
    stores.Commit(exchangeRates);
}
