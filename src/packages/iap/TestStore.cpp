/*
 * Plays a store on the device: askPlayer supplies the player's decision, which becomes a call to
 * the listener, and a ledger file keeps what was paid or waits for approval. Initialise must come
 * first, as it sets the listener that the purchase calls use without a check. Products can be
 * found only after FetchAdditionalProducts has copied them from the catalogue. A paid entry is
 * saved, then delivered, and delivered again at each start or restore until ConfirmPendingPurchase
 * removes it.
 */
#include "TestStore.h"

#include "base/Guid.h"

static constexpr auto ledgerFile = "TestStore/ledger.json";
static constexpr std::int64_t microsPerUnit = 1'000'000;

// "4.99" without the detour over a binary fraction.
static std::int64_t MicrosOf(const std::string& price) {
    const std::size_t point = price.find('.');
    std::string fraction = point == std::string::npos ? "" : price.substr(point + 1);
    // Six digits make millionths: "4.99" gives 4 * 1,000,000 + 990,000 = 4,990,000, and "5" gives
    // 5,000,000. Digits behind the sixth are cut off. The price needs a digit before the point,
    // since stoll throws on empty text.
    fraction.resize(6, '0');
    return std::stoll(price.substr(0, point)) * microsPerUnit + std::stoll(fraction);
}

std::optional<IapProduct> TestStoreCatalogue::Find(const std::string& productId) const {
    static const std::map<std::string, std::string> signs = {{"EUR", "€"}, {"USD", "$"}, {"GBP", "£"}, {"JPY", "¥"}};
    auto found = products.find(productId);
    if (found == products.end()) return std::nullopt;
    // A currency without a sign here is written by its code: "CHF 4.99".
    auto sign = signs.find(currency);
    return IapProduct{.id = productId,
                      .localizedTitle = found->second.title,
                      .localizedPriceString =
                          (sign == signs.end() ? currency + " " : sign->second) + found->second.price,
                      .isoCurrencyCode = currency,
                      .priceInMicros = MicrosOf(found->second.price)};
}

TestStore::TestStore(TestStoreCatalogue catalogue, const FileSystem& files)
    : catalogue(std::move(catalogue)),
      files(files) {
    // Without a file, as at the first start, the ledger is empty.
    if (auto text = files.LoadFile(ledgerFile))
        Guard("the test store's ledger", [&] { FromJson(ParseJson(*text), ledger); });
}

void TestStore::Initialise(IStoreListener& target) {
    listener = &target;
    (void)BecomeReady();
}

Task<> TestStore::BecomeReady() {
    if (catalogue.secondsUntilReady > 0) co_await Seconds(catalogue.secondsUntilReady);
    listener->OnInitialized();
    // Comes after OnInitialized, so that IapService can already look up products when purchases
    // from an earlier run arrive.
    DeliverPaidPurchases();
}

// ---- Products ----

const IapProduct* TestStore::Find(const std::string& productId) const {
    auto found = known.find(productId);
    return found == known.end() ? nullptr : &found->second;
}

// Who writes a comma puts the currency behind the number: "4,99 €".
static std::string WithDecimal(const std::string& decimal, const std::string& price) {
    if (decimal == ".") return price;
    // Looks for the first digit because a sign may take several bytes: "€" has three in UTF-8, so
    // "€4.99" is split at 3.
    const std::size_t number = price.find_first_of("0123456789");
    return Replaced(price.substr(number), ".", decimal) + " " + price.substr(0, number);
}

void TestStore::FetchAdditionalProducts(const std::set<std::string>& productIds, Fetched done) {
    // An id that the catalogue lacks is no failure: it is passed over, and Find keeps returning
    // null for it.
    for (const std::string& id : productIds)
        if (auto product = catalogue.Find(id)) {
            product->localizedPriceString = WithDecimal(decimal, product->localizedPriceString);
            // A later fetch replaces the entry, and with it the price text if decimal has changed.
            // The map's nodes stay where they are, so pointers that Find gave out remain valid.
            known.insert_or_assign(id, std::move(*product));
        }
    done(std::nullopt);
}

// ---- Purchases ----

void TestStore::InitiatePurchase(const std::string& productId) {
    const IapProduct* product = Find(productId);
    if (!product || !askPlayer)
        return listener->OnPurchaseFailed(productId, PurchaseFailureReason::ProductUnavailable, "");
    // The answer may come late, so the product is copied and self is checked: if the store is gone
    // by then, the answer is dropped.
    askPlayer(*product, [self = Ref(this), product = *product](Answer answer) {
        if (self) self->OnAnswered(product, answer);
    });
}

void TestStore::OnAnswered(const IapProduct& product, Answer answer) {
    switch (answer) {
    case Answer::Buy: return Pay(product.id);
    case Answer::Cancel: return listener->OnPurchaseFailed(product.id, PurchaseFailureReason::UserCancelled, "");
    case Answer::Fail: return listener->OnPurchaseFailed(product.id, PurchaseFailureReason::PaymentDeclined, "");
    case Answer::AskParent:
        // Unpaid, so DeliverPaidPurchases passes over it until Decide marks it as paid.
        ledger.push_back({Guid::New().ToText(), product.id, /*isPaid=*/false});
        SaveLedger();
        return listener->OnDeferred(product.id);
    }
}

// What is not in the ledger was never paid.
void TestStore::Pay(const std::string& productId) {
    // Deliver gets this local copy, not the one in the ledger, because the listener may confirm
    // during the call and so erase that one.
    const Entry entry = {Guid::New().ToText(), productId, /*isPaid=*/true};
    ledger.push_back(entry);
    if (SaveLedger()) return Deliver(entry);
    // Taken back, or the next restore would deliver a purchase that was reported as failed.
    ledger.pop_back();
    listener->OnPurchaseFailed(productId, PurchaseFailureReason::Unknown, "the ledger can't be written");
}

// In the shape of a signed one.
static std::string ReceiptOf(const TestStore::Entry& entry) {
    // The entry is JSON text inside the payload, which is again text inside the receipt, so a
    // reader has to parse three times.
    const Json payload = {{"json", PrintJson(ToJson(entry))}, {"signature", "test"}};
    return PrintJson({{"Store", "TestStore"}, {"TransactionID", entry.transactionID}, {"Payload", PrintJson(payload)}});
}

void TestStore::Deliver(const Entry& entry) {
    // A product that has left the catalogue is still delivered, with nothing but its id.
    const IapProduct product = catalogue.Find(entry.productId).value_or(IapProduct{.id = entry.productId});
    listener->ProcessPurchase({.product = product, .transactionID = entry.transactionID, .receipt = ReceiptOf(entry)});
}

void TestStore::DeliverPaidPurchases() {
    for (const Entry& entry : std::vector(ledger))  // a confirmation changes it
        if (entry.isPaid) Deliver(entry);
}

void TestStore::ConfirmPendingPurchase(const std::string& transactionID) {
    std::erase_if(ledger, [&](const Entry& entry) { return entry.transactionID == transactionID; });
    SaveLedger();
}

void TestStore::RestoreTransactions(std::function<void(bool success)> done) {
    // The purchases arrive before done is called, while IapService still counts as restoring.
    DeliverPaidPurchases();
    done(true);
}

void TestStore::Decide(const std::string& transactionID, bool isApproved) {
    auto entry = std::ranges::find(ledger, transactionID, &Entry::transactionID);
    // An unknown transaction or one already paid is ignored, so a second approval delivers
    // nothing.
    if (entry == ledger.end() || entry->isPaid) return;
    entry->isPaid = isApproved;
    // Copied because the erase below ends the iterator, and because a confirmation during Deliver
    // removes the entry.
    const Entry decided = *entry;
    if (!isApproved) ledger.erase(entry);
    SaveLedger();
    if (isApproved) Deliver(decided);
}

bool TestStore::SaveLedger() {
    // Writes the whole ledger each time. Pay relies on the result to decide between delivery and
    // failure.
    const auto saved = files.SaveFile(ledgerFile, PrintJson(ToJson(ledger)));
    if (!saved) Log(LogLevel::Error, saved.error().ToText());
    return saved.has_value();
}
