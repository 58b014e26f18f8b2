/*
 * Pairs an item's id with an amount, zero by default.
 */
#pragma once
#include "base/Base.h"

struct ItemQuantity {
    std::string itemId;  // "Coin"
    int quantity = 0;
    void Describe(Fields& fields) {
        fields("itemId", itemId);
        fields("quantity", quantity);
    }
};
