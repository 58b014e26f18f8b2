#pragma once
#include "Shop.h"

// Stands in for sales, the piggy bank and the first purchase's bonus, to show the screens that sell them.
class ShopSamples {
public:
    ShopSamples();
    ~ShopSamples();
    void FillEmptySlots(Shop& shop);  // until this object ends
    IPiggyBank& PiggyBank();
    static SaleItem SaleOf(SaleType type);

private:
    struct Samples;
    std::unique_ptr<Samples> samples;
};
