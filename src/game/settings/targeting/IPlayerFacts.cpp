/*
 * Finds the name of the player's store vendor and searches the given list for it; an empty list
 * gives false.
 */
#include "IPlayerFacts.h"

bool IPlayerFacts::IsStoreVendorAmong(const std::vector<std::string>& names) const {
    const std::string& ours = NamesOf(storeVendor).names[std::to_underlying(storeVendor)];
    return std::ranges::any_of(names, [&](const std::string& name) { return EqualsIgnoringCase(name, ours); });
}
