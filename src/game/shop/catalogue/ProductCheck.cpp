/*
 * Walks a settings tree and reports each product id that the test store doesn't know, with the
 * place given by the caller.
 */
#include "ProductCheck.h"

std::vector<std::string> CheckProducts(const Json& settings, const std::string& place,
                                       const TestStoreCatalogue& store) {
    std::vector<std::string> complaints;
    if (!settings.is_structured()) return complaints;
    for (const auto& [key, value] : settings.items()) {
        const std::string field = ToLower(key);
        // Compared in lower case, so purchaseID_GP matches. Empty ids are passed over below.
        const bool isProduct = field.contains("purchaseid_") || field == "iap-id";
        if (isProduct && value.is_string() && value != "" && !store.Find(value))
            complaints.push_back(
                fmt::format("{}: TestStore.json lacks the product \"{}\"", place, value.get<std::string>()));
        // Plain values return an empty list, which ends the recursion.
        std::ranges::move(CheckProducts(value, place, store), std::back_inserter(complaints));
    }
    return complaints;
}
