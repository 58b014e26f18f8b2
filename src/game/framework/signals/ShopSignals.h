#pragma once
#include "base/Base.h"
#include "packages/AnalyticsManager/AnalyticsProvider.h"
#include "packages/BuildManager/Build.h"

struct CurrencySpentSignal {
    int CurrencySpent = 0;
    std::string Context, Purchase;
    int QuantityPurchased = 0, LevelID = 0;
};
struct StoreInteractionSignal {
    std::string Context, Outcome;
    int TimeSpent = 0;
    bool PurchaseBonusShown = false;
    std::map<std::string, int> PurchaseBonusItems = {};
    int PurchaseBonusTime = 0;
};
struct PurchaseBonusPopupShownSignal {
    std::string Context, Outcome;
    std::map<std::string, int> OfferItems;
    int OfferTime = 0, TimeTaken = 0;
};

// What the store says about a purchase, and what the shop knows about it.
struct StorePurchase {
    std::string storeSpecificId, transactionID, receipt;  // the receipt is JSON
    std::string isoCurrencyCode;
    double localizedPrice = 0;
    std::string amazonUserId = {};
    std::string shopProductId = {};  // none: the shop has no such item
    double coins = 0;                // in it
    // Converts an amount in the price's currency; empty when there is no exchange rate.
    std::function<std::optional<double>(double amount, const std::string& currency)> toDollars = nullptr;
};

// Money was paid.
struct RevenueSignal {
    std::string ProductId = "Unknown", PlatformId, Context, CurrencyCode;
    double CurrencyValue = 0;
    std::string TransationId;
    int Quantity = 1;
    double CoinsAdded = 0;
    std::string RevenueType;  // the currency of Price: "USD", or the player's where there is no rate
    double Price = 0;
    std::string Receipt, ReceiptSignature;
    bool IsVerified = false;
    std::map<std::string, int> PurchaseBonusItems;

    RevenueSignal(const StorePurchase& purchase, std::string context, bool isVerified, StoreVendor vendor);
    IAPDetails CreateIapDetails() const;

private:
    void ReadReceipt(const StorePurchase& purchase, StoreVendor vendor);
};
struct CoinIAPMadeSignal {
    ::RevenueSignal RevenueSignal;
};
