#pragma once
#include "packages/Datastores/DataStoreManager.h"

// How much of each currency one unit of the base currency buys.
struct ExchangeRates {
    std::string baseCurrency;
    std::map<std::string, double> rates;  // by ISO code
    std::int64_t timestamp = 0;           // seconds since 1970

    void Describe(Fields& fields) {
        fields("base", baseCurrency);
        fields("rates", rates).Required();
        fields("timestamp", timestamp);
    }
};

struct ExchangeRatesDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.IAP.ExchangeRatesDataStore";
    static constexpr bool isEncrypted = false;
    std::optional<::ExchangeRates> ExchangeRates;  // none before the first answer
    void Describe(Fields& fields) override { fields("ExchangeRates", ExchangeRates); }
};

// Purchases that wait for somebody's approval: a parent's, say.
struct DeferredPurchasesDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.IAP.DeferredPurchasesDataStore";
    std::map<std::string, std::int64_t> DeferredPurchaseTimes;  // by product, in seconds since 1970
    void Describe(Fields& fields) override { fields("DeferredPurchaseTimes", DeferredPurchaseTimes); }
};

// What was ordered, until that is confirmed: a purchase that arrives later brings only its product.
struct OrdersDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.IAP.OrdersDataStore";
    std::map<std::string, std::vector<Json>> Orders;  // by product, as the buyer wrote them, the latest last
    void Describe(Fields& fields) override { fields("Orders", Orders); }
};
