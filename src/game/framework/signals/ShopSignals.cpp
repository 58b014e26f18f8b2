/*
 * Turns a store's purchase into the revenue record that analytics receive. The constructor copies
 * the plain fields, has ReadReceipt unpack the vendor's nested JSON, and then settles the price
 * and its currency together. CreateIapDetails repackages the result. Unreadable receipts are
 * logged and leave their fields empty, while the signal is still built.
 */
#include "ShopSignals.h"

RevenueSignal::RevenueSignal(const StorePurchase& purchase, std::string context, bool isVerified, StoreVendor vendor)
    : PlatformId(purchase.storeSpecificId),
      Context(std::move(context)),
      CurrencyCode(purchase.isoCurrencyCode),
      CurrencyValue(purchase.localizedPrice),
      TransationId(purchase.transactionID),
      CoinsAdded(purchase.coins),
      IsVerified(isVerified) {
    // Without a shop item, ProductId keeps its default of "Unknown".
    if (!purchase.shopProductId.empty()) ProductId = purchase.shopProductId;
    ReadReceipt(purchase, vendor);
    auto dollars = purchase.toDollars ? purchase.toDollars(CurrencyValue, CurrencyCode) : std::nullopt;
    // Price and RevenueType must change together. At a rate of 1.1, 10 EUR becomes 11 and "USD";
    // with no rate it stays 10 and "EUR".
    Price = dollars.value_or(CurrencyValue);
    RevenueType = dollars ? "USD" : CurrencyCode;
}

// A missing key, a value that isn't text and JSON that isn't an object all give "", so nested
// lookups can be chained without checks between them.
static std::string TextOf(const Json& json, const char* key) {
    auto found = json.is_object() ? json.find(key) : json.end();
    return found != json.end() && found->is_string() ? found->get<std::string>() : "";
}

static Json TryParse(const std::string& text) {
    try {
        return ParseJson(text);
    } catch (const DataError&) { return nullptr; }
}

// Each store wraps its receipt in a "Payload" of its own.
void RevenueSignal::ReadReceipt(const StorePurchase& purchase, StoreVendor vendor) {
    Json receipt = TryParse(purchase.receipt);
    if (!receipt.is_object())
        return Log(LogLevel::Error, "[GameIAPService || PurchaseCompleted] No receipt for transaction.");
    std::string payload = TextOf(receipt, "Payload");
    if (vendor == StoreVendor::Apple) {
        Receipt = payload;
        if (payload.empty())
            Log(LogLevel::Error, "[GameIAPService || PurchaseCompleted] Receipt is missing its payload.");
    } else if (vendor == StoreVendor::Amazon && !payload.empty()) {
        // The payload is JSON whose "receiptJson" is itself JSON in a text, hence the two parses.
        // The user id takes the signature's place.
        Receipt = TextOf(TryParse(TextOf(TryParse(payload), "receiptJson")), "receiptId");
        if (!Receipt.empty()) ReceiptSignature = purchase.amazonUserId;
    } else if (vendor == StoreVendor::GooglePlay) {
        Json parts = TryParse(payload);
        ReceiptSignature = TextOf(parts, "signature");
        Receipt = TextOf(parts, "json");
    }
    bool isSigned = vendor == StoreVendor::Amazon || vendor == StoreVendor::GooglePlay;
    if (isSigned && (Receipt.empty() || ReceiptSignature.empty())) Log(LogLevel::Error, "Signature not found");
}

// ProductId here is the store's id, not the shop's. Currency is that of Price, which may differ
// from CurrencyCode after conversion.
IAPDetails RevenueSignal::CreateIapDetails() const {
    return {.ProductId = PlatformId,
            .Price = Price,
            .Currency = RevenueType,
            .Receipt = Receipt,
            .ReceiptSignature = ReceiptSignature,
            .TransactionId = TransationId,
            .RevenueType = RevenueType};
}
