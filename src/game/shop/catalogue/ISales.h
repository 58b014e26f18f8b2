#pragma once
#include "game/settings/records/SaleItem.h"

// The sales, as the shop lists them.
class ISales : public Tracked {
public:
    Event<> OnSaleStartCallback, OnSaleEndCallback;
    virtual std::vector<SaleItem> CurrentActiveSales() const = 0;  // the shop lists the last one first
    virtual std::string GetContentPathForSale(const std::string& /*saleId*/) const { return ""; }  // its art's folder
};
