#pragma once
#include "base/Base.h"

// What is wrong with the payouts, prices and boosts anywhere in a file of settings, each with its place: an id that the
// catalogue lacks, and a duration that is marked as a gift, which would become one gift for each second.
std::vector<std::string> CheckItemIds(const Json& settings, const std::string& place,
                                      const std::function<bool(const std::string& item)>& isInCatalogue);
