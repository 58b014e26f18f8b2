#pragma once
#include "packages/iap/TestStore.h"

// The products that a file of settings sells, or whose price it shows, and that the test store lacks.
std::vector<std::string> CheckProducts(const Json& settings, const std::string& place, const TestStoreCatalogue& store);
