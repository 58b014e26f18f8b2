#pragma once
#include "game/hub/IMetaGameFeature.h"
#include "game/settings/records/SaleItem.h"

// The sales, as the shop lists them.
class ISales : public IMetaGameFeature {
public:
    Event<> OnSaleStartCallback, OnSaleEndCallback;
    virtual std::vector<SaleItem> CurrentActiveSales() const = 0;  // the shop lists the last one first
    virtual std::string GetContentPathForSale(const std::string& /*saleId*/) const { return ""; }  // its art's folder
    virtual int GetSalePercentage(const SaleItem& sale) const { return sale.salePercentage; }
};
