#pragma once
#include "base/Base.h"

// The exchange rates that the purchase service has fetched.
class ICurrencyExchangeRates : public Tracked {
public:
    using Rates = std::map<std::string, double>;  // by currency code: its units for one US dollar

    virtual bool IsInitialised() const = 0;
    virtual const Rates* CurrencyExchangeRates() const = 0;  // null: none have come
};

// Both give nothing while there is no service or it lacks a rate.
namespace CurrencyConversionHelper {
inline constexpr auto CurrencyCode_USD = "USD";

std::optional<double> GetRateForConversion(Ref<ICurrencyExchangeRates> service, const std::string& from,
                                           const std::string& to);
std::optional<double> ConvertCurrency(Ref<ICurrencyExchangeRates> service, std::string from, double value,
                                      const std::string& to);
}
