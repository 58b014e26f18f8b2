#pragma once
#include "base/Base.h"

// What the store asks for a product, in its own writing; "???" where it has no price.
std::string PriceTextOf(const std::string& purchaseId);
