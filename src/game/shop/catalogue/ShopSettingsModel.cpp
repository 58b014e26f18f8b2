/*
 * Turns the shop's settings into what other code asks for: sort orders from their names, the store
 * ids of all products, default pack types and complaints about duplicate ids.
 */
#include "ShopSettingsModel.h"

// The names must match exactly, capitals included: "byhighestprice" gives eByDefault.
ShopSortingStrategy ShopSettingsModel::GetShopSortingStrategy(const std::string& name) {
    if (name == "ByHighestPrice") return ShopSortingStrategy::eByHighestPrice;
    return name == "ByLowestPrice" ? ShopSortingStrategy::eByLowestPrice : ShopSortingStrategy::eByDefault;
}

std::vector<std::string> ShopSettingsModel::PurchaseIds() const {
    std::vector<std::string> ids;
    for (const auto* items : {&bundles, &packs})
        for (const ShopItem& item : *items) ids.push_back(item.GetPlatformPurchaseID());
    return ids;
}

// Fills in a missing pack type from the list that the product stands in; a type given in the
// settings is kept.
void ShopSettingsModel::OnPostDeserialisation() {
    for (ShopItem& bundle : bundles)
        if (bundle.packType.empty()) bundle.packType = ShopItem::bundlePackKey;
    for (ShopItem& pack : packs)
        if (pack.packType.empty()) pack.packType = ShopItem::coinPackKey;
}

// Whoever looks a product up gets the first of that id.
std::vector<std::string> ShopSettingsModel::Check() const {
    std::vector<std::string> complaints;
    // One set serves both lists, so an id that occurs once in bundles and once in packs is
    // reported too. An id used three times gives two complaints, and nothing is removed.
    std::set<std::string> ids;
    for (const auto* items : {&bundles, &packs})
        for (const ShopItem& item : *items)
            if (!ids.insert(item.productID).second)
                complaints.push_back(fmt::format("the shop sells two products \"{}\"", item.productID));
    return complaints;
}
