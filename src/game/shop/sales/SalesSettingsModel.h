/*
 * Holds the timed sales that come with the settings, prepares them once they are read, and lists
 * the purchase ids of those that are kept.
 */
#pragma once
#include "game/settings/records/SaleItem.h"
#include "game/shop/purchases/ISellsProducts.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct SalesSettingsModel : GameSettingsDataModel, ISellsProducts {
    static constexpr auto key = "qj.sales-settings-model.v3";
    static constexpr SettingsStamp stamp = SettingsStamp::AlsoWhenStored;
    std::vector<SaleItem> sales;  // without starter bundles, which have their own model

    std::vector<std::string> PurchaseIds() const override { return SaleItem::PurchaseIdsOf(sales); }
    void OnPostDeserialisation() override {
        std::ranges::for_each(sales, &SaleItem::MarkShopItem);
        // Runs before the ids are asked for, so a starter bundle listed here adds neither a sale
        // nor an id.
        std::erase_if(sales, [](const SaleItem& sale) { return sale.saleType == SaleType::eStarterBundle; });
    }
    void Describe(Fields& fields) override { fields("sales", sales); }
};
