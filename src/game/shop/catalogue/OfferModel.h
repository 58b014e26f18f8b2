#pragma once
#include "game/records/ShopItem.h"

// A product as it is offered outside the shop.
struct OfferModel {
    std::string OfferName, ProductId, PurchaseId;
    ::ShopItem ShopItem;
    std::string RosetteText = {};
    std::optional<DateTime> EndTime = {};

    explicit OfferModel(const ::ShopItem& item)
        : OfferName(item.bundleName),
          ProductId(item.productID),
          PurchaseId(item.GetPlatformPurchaseID()),
          ShopItem(item) {}
};
