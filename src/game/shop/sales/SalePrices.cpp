/*
 * Works back from what a sale shows to what held before it: the smaller amount, or the higher
 * price in the store's own notation.
 */
#include "SalePrices.h"

#include "game/framework/text/LocalisationUtils.h"

bool GivesMoreForThePrice(const SaleItem& sale) {
    static const std::set<std::string> keys = {"Info[Sale_Extra]", "Info[Sale_More]", "Info[Sale_Bonus]"};
    return keys.contains(sale.valueRosetteTextID);
}

int QuantityBeforeExtra(int quantity, int salePercentage) {
    // An amount of 150 with 50 percent extra gives 150 * 100 / 150 = 100. The lower bound of 1
    // keeps the divisor positive.
    return int(std::nearbyint(double(quantity) * 100 / std::max(100 + salePercentage, 1)));
}

std::optional<std::string> PriceBeforeDiscount(const IapProduct& product, int percentage) {
    constexpr auto digits = "0123456789";
    std::string price = product.localizedPriceString;
    const std::size_t first = price.find_first_of(digits), last = price.find_last_of(digits);
    if (first == price.npos || percentage < 0 || percentage >= 100) return std::nullopt;

    const bool hasCents = product.isoCurrencyCode != "JPY" && product.isoCurrencyCode != "KRW";
    const std::int64_t unit = hasCents ? 10'000 : 1'000'000, divisor = (100 - percentage) * unit;
    // Rounds to the nearest whole unit in integers: 3.99 at 25 percent off is (798000000 + 750000)
    // / 1500000 = 532 cents.
    const std::int64_t before = (product.priceInMicros * 200 + divisor) / (2 * divisor);
    std::string number = LocalisationUtils::GetLocalisedDouble(double(hasCents ? before / 100 : before));
    if (hasCents) {
        // Takes over the store's decimal sign if a non-digit stands before the last two digits.
        const bool showsPoint = last >= first + 3 && std::string(digits).find(price[last - 2]) == std::string::npos;
        number += fmt::format("{}{:02}", showsPoint ? price[last - 2] : '.', before % 100);
    }
    return price.replace(first, last - first + 1, number);
}
