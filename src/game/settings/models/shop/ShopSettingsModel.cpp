/*
 * Translates the name of a sorting order, with the default order for an unknown name, and after
 * loading fills in missing pack types.
 */
#include "ShopSettingsModel.h"

ShopSortingStrategy ShopSettingsModel::GetShopSortingStrategy(const std::string& name) {
    if (name == "ByHighestPrice") return ShopSortingStrategy::eByHighestPrice;
    return name == "ByLowestPrice" ? ShopSortingStrategy::eByLowestPrice : ShopSortingStrategy::eByDefault;
}

// The list that an item stands in decides its type, but a type that the settings give is kept.
void ShopSettingsModel::OnPostDeserialisation() {
    for (ShopItem& bundle : bundles)
        if (bundle.packType.empty()) bundle.packType = ShopItem::bundlePackKey;
    for (ShopItem& pack : packs)
        if (pack.packType.empty()) pack.packType = ShopItem::coinPackKey;
}
