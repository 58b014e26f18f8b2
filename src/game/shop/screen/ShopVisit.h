#pragma once
#include "base/Base.h"

// A look into the shop, as analytics hear of it.
namespace ShopVisit {
void Begin(const std::string& shopContext);  // goes with each purchase
void End(const std::string& openingContext, bool purchaseMade);
}
