/*
 * Converts amounts between currencies by way of the US dollar, using rates that give each
 * currency's units for one dollar. A rate that cannot be found travels up as an empty result, not
 * as zero.
 */
#include "CurrencyConversionHelper.h"

namespace CurrencyConversionHelper {
static std::optional<double> UnitsPerDollar(const ICurrencyExchangeRates::Rates& rates, const std::string& code) {
    if (code == CurrencyCode_USD) return 1;
    auto found = rates.find(code);
    // A rate of zero or less counts as missing, which also keeps the division below from dividing
    // by zero.
    return found != rates.end() && found->second > 0 ? std::optional(found->second) : std::nullopt;
}

std::optional<double> GetRateForConversion(Ref<ICurrencyExchangeRates> service, const std::string& from,
                                           const std::string& to) {
    // Comes before the checks of the service, so equal currencies need no rates.
    if (from == to) return 1;
    if (!service) Log(LogLevel::Error, "iapService is null");
    if (!service || !service->IsInitialised()) return std::nullopt;
    const ICurrencyExchangeRates::Rates* rates = service->CurrencyExchangeRates();
    if (!rates) {
        Log(LogLevel::Error, "iapService.CurrencyExchangeRates is null");
        return std::nullopt;
    }
    const auto source = UnitsPerDollar(*rates, from), destination = UnitsPerDollar(*rates, to);
    // With 2 units of the source and 3 of the destination to the dollar, the rate is 3 / 2 = 1.5,
    // and an amount of 10 becomes 15.
    return source && destination ? std::optional(*destination / *source) : std::nullopt;
}

std::optional<double> ConvertCurrency(Ref<ICurrencyExchangeRates> service, std::string from, double value,
                                      const std::string& to) {
    if (from.empty()) {
        Log(LogLevel::Error,
            "Error: original error code for currency conversion is null or empty, falling back to USD");
        from = CurrencyCode_USD;
    }
    return GetRateForConversion(service, from, to).transform([=](double rate) { return rate * value; });
}
}
