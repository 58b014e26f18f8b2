#pragma once
// What the game asks of a store that sells for money.  A product is known by its id in that store.
#include "base/Base.h"

ENUM(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid,
     UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown);
ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown);

struct IapProduct {
    std::string id, localizedTitle;
    std::string localizedPriceString;  // as the store writes it: "€4.99"
    std::string isoCurrencyCode;
    std::int64_t priceInMicros = 0;  // in millionths, as prices are decimal
};

// It was paid.  The store delivers it again, at each start, until it is confirmed.
struct IapPurchase {
    IapProduct product;
    std::string transactionID;
    std::string receipt;  // JSON
};

class IStoreListener {
public:
    virtual ~IStoreListener() = default;
    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(InitializationFailureReason reason, const std::string& message) = 0;
    virtual void ProcessPurchase(const IapPurchase& purchase) = 0;  // at any time, also more than once
    virtual void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason,
                                  const std::string& message) = 0;
    virtual void OnDeferred(const std::string& productId) = 0;  // it waits for somebody's approval
};

class IStore : public Tracked {
public:
    virtual void Initialise(IStoreListener& listener) = 0;  // answers later
    virtual bool IsReachable() const = 0;
    virtual const IapProduct* Find(const std::string& productId) const = 0;  // null: not sold, or not known yet
    using Fetched = std::function<void(std::optional<InitializationFailureReason> failure)>;
    virtual void FetchAdditionalProducts(const std::set<std::string>& productIds, Fetched done) = 0;
    virtual void InitiatePurchase(const std::string& productId) = 0;  // the listener hears how it ends, maybe at once
    virtual void
    ConfirmPendingPurchase(const std::string& transactionID) = 0;  // it was granted: never deliver it again
    virtual void RestoreTransactions(std::function<void(bool success)> done) = 0;
};
