/*
 * Holds the starter bundles that come with the settings, and stamps each as such once it is read,
 * so that the rest of the shop can tell it from other sales.
 */
#pragma once
#include "game/settings/records/SaleItem.h"
#include "game/shop/purchases/ISellsProducts.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct StarterBundleSettingsModel : GameSettingsDataModel, ISellsProducts {
    static constexpr auto key = "qj.starter-bundle-model.v1";
    static constexpr SettingsStamp stamp = SettingsStamp::AlsoWhenStored;
    std::vector<SaleItem> starterBundles;

    std::vector<std::string> PurchaseIds() const override { return SaleItem::PurchaseIdsOf(starterBundles); }
    void OnPostDeserialisation() override {
        for (SaleItem& bundle : starterBundles) {
            bundle.MarkShopItem();
            bundle.shopItem.isStarterBundle = true;
            /* Overwrites whatever type the settings gave, so the entry need not state it. */
            bundle.saleType = SaleType::eStarterBundle;
        }
    }
    void Describe(Fields& fields) override { fields("starterBundles", starterBundles); }
};
