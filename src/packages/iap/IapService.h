#pragma once
#include "ExchangeRates.h"
#include "IStore.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/TimeService/ITimeProvider.h"

// The connection to the store.  Each attempt to buy ends once: completed, failed or deferred.  A purchase that arrives
// is the listener's to grant, and to confirm once that is on the disk; until then every start brings it again.
class IapService : public Tracked, IStoreListener {
public:
    struct Surroundings {
        IStore& store;
        IHttpRequestProvider& requestProvider;
        ConnectivityService& connectivityService;
        ITimeProvider& timeService;
        UnencryptedFileSystem fileSystem;
        EncryptedFileSystem encryptedFileSystem;
        std::string baseDomain;
    };
    explicit IapService(Surroundings surroundings);
    void Initialize() { surroundings.store.Initialise(*this); }

    Event<> onInitialized;
    struct Completed {
        IapPurchase purchase;
        std::string context;       // that the attempt gave; empty for a purchase that came by itself
        Json order;                // that an attempt to buy the product gave, also before a restart; or null
        bool endsAttempt = false;  // the player is waiting for it
        bool isDeferred = false;   // it was approved within a day
    };
    Event<const Completed&> onPurchaseCompleted;
    Event<std::string, PurchaseFailureReason> onPurchaseFailed;  // the product
    Event<std::string> onPurchaseDeferred;

    bool IsInitialized() const { return isInitialized; }
    bool IsReady() const { return isInitialized && surroundings.store.IsReachable(); }
    bool IsPurchaseInProgress() const { return attempt.has_value(); }
    bool IsPurchaseOrRestoreInProgress() const { return attempt || isRestoring; }
    const IapProduct* GetProduct(const std::string& productId) const;  // null before the store is ready
    std::string GetProductPriceString(const std::string& productId) const;
    std::int64_t GetProductPrice(const std::string& productId) const;  // in millionths; 0 for an unknown one

    // False: refused, and no event will come.
    bool PurchaseProduct(const std::string& productId, std::string context, Json order = {});
    void AbandonPurchase();  // the store does not answer: it is deferred, and what was paid arrives whenever that is
    void ConfirmPendingPurchase(const IapPurchase& purchase);
    bool RestoreProducts(std::function<void(bool success)> onRestored);

    // While purchases are held, as during the start-up, those that arrive wait.
    void HoldPurchases() { holdsPurchases = true; }
    void ReleaseHeldPurchases();

    Task<> GetExchangeRates();  // fetches them unless today's are here; never throws
    const ExchangeRates* CurrencyExchangeRates() const;

    IStore& Store() const { return surroundings.store; }

private:
    void OnInitialized() override;
    void OnInitializeFailed(InitializationFailureReason reason, const std::string& message) override;
    void ProcessPurchase(const IapPurchase& purchase) override;
    void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason,
                          const std::string& message) override;
    void OnDeferred(const std::string& productId) override;

    struct Attempt {
        std::string productId, context;
        Json order;
    };
    struct Delivery {
        std::string productId;
        Json order;
    };
    // That of a purchase which came without an attempt: the latest that no other delivery has taken.  Or null.
    Json FindOrder(const std::string& productId) const;
    void ForgetOrder(const std::string& productId, const Json& order);
    std::optional<Attempt> TakeAttempt(const std::string& productId);
    bool DetectAndRemoveDeferredPurchase(const std::string& productId);
    std::int64_t Now() const { return surroundings.timeService.UtcNow().ToEpochSeconds(); }

    const Surroundings surroundings;
    DataStoreManager stores;
    Ref<ExchangeRatesDataStore> exchangeRates;
    Ref<DeferredPurchasesDataStore> deferred;
    Ref<OrdersDataStore> orders;
    std::map<std::string, Delivery> unconfirmed;  // by transaction
    std::optional<Attempt> attempt;
    std::vector<IapPurchase> held;
    bool isInitialized = false, isRestoring = false, holdsPurchases = false;
};
