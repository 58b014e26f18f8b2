#pragma once
#include "base/Base.h"

// A settings model that sells products of the store, or shows their price.  The store then fetches them.
struct ISellsProducts {
    virtual ~ISellsProducts() = default;
    virtual std::vector<std::string> PurchaseIds() const = 0;
};
