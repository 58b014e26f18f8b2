/*
 * Holds the shop's settings: the products in two lists, the sort orders for spenders and
 * non-spenders, and selections of products for segments of players. Describe binds the members to
 * their names in the data, and OnPostDeserialisation then completes the products. The sort orders
 * stay text in the model and are translated when asked for, and Check reports duplicate products
 * without changing the lists.
 */
#pragma once
#include "game/records/ShopItem.h"
#include "game/settings/targeting/ValidationCriteria.h"
#include "game/shop/purchases/ISellsProducts.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

ENUM(ShopSortingStrategy, eByDefault, eByHighestPrice, eByLowestPrice);

// A selection of products for a segment of players.
struct CuratedShopViewConfig {
    std::string Name;
    ::ValidationCriteria ValidationCriteria;
    // Refers to products by ShopItem::productID, which Check wants to be unique across both lists,
    // and not by the id that the store uses.
    std::vector<std::string> ProductIDs;
    int SalePositionIndex = 0;  // where the running sales are put

    // These strings are the names in the settings data. Renaming a member is harmless, but
    // changing its string here loses the value from existing settings.
    void Describe(Fields& fields) {
        fields("Name", Name);
        fields("ValidationCriteria", ValidationCriteria);
        fields("ProductIDs", ProductIDs);
        fields("SalePositionIndex", SalePositionIndex);
    }
};

// What the shop sells.
struct ShopSettingsModel : GameSettingsDataModel, ISellsProducts {
    static constexpr auto key = "qj.shop-settings-model.v1";
    // Kept apart because the list decides the default pack type. PurchaseIds and Check go through
    // bundles first, then packs.
    std::vector<ShopItem> bundles, packs;
    int maxNumSpecialPacksInCuratedView = 0;
    // Kept as text so that a name this build does not know falls back to the default order when it
    // is translated.
    std::string sortingStrategyForSpenders,
        sortingStrategyForNonSpenders;                             // "ByDefault", "ByHighestPrice" or "ByLowestPrice"
    std::vector<CuratedShopViewConfig> curatedShopConfigurations;  // the first one whose rules pass counts

    ShopSortingStrategy SortingStrategyForSpenders() const {
        return GetShopSortingStrategy(sortingStrategyForSpenders);
    }
    ShopSortingStrategy SortingStrategyForNonSpenders() const {
        return GetShopSortingStrategy(sortingStrategyForNonSpenders);
    }
    static ShopSortingStrategy GetShopSortingStrategy(const std::string& name);  // the default for an unknown one
    // The ids under which the platform's store knows the products; duplicates are not filtered
    // out.
    std::vector<std::string> PurchaseIds() const override;
    void OnPostDeserialisation() override;
    std::vector<std::string> Check() const override;
    void Describe(Fields& fields) override {
        fields("bundles", bundles);
        fields("packs", packs);
        fields("maxNumSpecialPacksInCuratedView", maxNumSpecialPacksInCuratedView);
        fields("sortingStrategyForSpenders", sortingStrategyForSpenders);
        fields("sortingStrategyForNonSpenders", sortingStrategyForNonSpenders);
        fields("curatedShopConfigurations", curatedShopConfigurations);
    }
};
