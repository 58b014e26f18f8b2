#pragma once
#include "CurrencyConversionHelper.h"
#include "PurchaseHistoryModel.h"

class GameDataModelProvider;

// Records the player's purchases with their value in dollars, and answers questions about them.  It always works on the
// registry's current model, and never asks for a save.
class PurchaseHistoryTracker : public Tracked {
public:
    using Purchases = std::vector<PurchaseHistoryEntry>;

    struct DebugHistory {  // for testers: a value above 0 is the answer, whatever was bought
        double debugAverage = 0, debugHighest = 0;
    };
    DebugHistory DebugPurchaseHistory;
    Ref<ICurrencyExchangeRates> ExchangeRates;  // the purchase service, once there is one

    explicit PurchaseHistoryTracker(GameDataModelProvider& registry) : registry(registry) {}

    // A price that cannot be converted counts as one dollar.
    void AddPurchase(std::string productId, std::string purchaseId, std::string transactionID, std::int64_t time,
                     const std::string& currencyCode, double currencyValue);

    const Purchases& GetAllPurchases() const;  // oldest first; valid until the models are replaced
    bool IsSpender() const { return !GetAllPurchases().empty(); }
    bool HasPurchasedByTransactionID(const std::string& transactionID) const;
    int GetPurchasedProductCount(const std::string& id) const;  // by the store's id or the game's

    // Over the last so many purchases within so many seconds.  A limit below 1 is none.
    int GetPurchaseCountOverLastTime(int timeToLookBack) const;
    double GetAveragePurchaseValueOverLastTime(int timeToLookBack, int numberOfLastPurchases) const;
    double GetHighestPurchaseValueOverLastTime(int timeToLookBack, int numberOfLastPurchases) const;

private:
    std::vector<const PurchaseHistoryEntry*> Select(int timeToLookBack, int numberOfLastPurchases) const;

    GameDataModelProvider& registry;
};
