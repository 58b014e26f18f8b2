#pragma once
#include "CurrencyConversionHelper.h"
#include "GameIapService.h"

// The exchange rates of the store, for the history of purchases.
struct RatesOfStore : ICurrencyExchangeRates {
    explicit RatesOfStore(const IapService& store) : store(store) {}
    bool IsInitialised() const override { return store.CurrencyExchangeRates() != nullptr; }  // offline there are none
    const Rates* CurrencyExchangeRates() const override {
        const ExchangeRates* rates = store.CurrencyExchangeRates();
        return rates ? &rates->rates : nullptr;
    }
    const IapService& store;
};
