#pragma once
#include "packages/iap/TestStore.h"

// Offers that no player should take, in all files of settings together: a piggy bank that opens its popup with fewer
// coins than the shop sells for the money, a sale that holds no more than one that costs no more.
std::vector<std::string> CheckPrices(const std::vector<Json>& settings, const TestStoreCatalogue& store);
