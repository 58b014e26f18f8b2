/*
 * Looks up the row of a page and throws std::invalid_argument, naming the type, without one.
 */
#include "MenuPages.h"

const MenuPages::Page& MenuPages::Of(TabIconType type) const {
    auto found = pages.find(type);
    if (found == pages.end())
        throw std::invalid_argument("No factory method for the TabIconType " + std::string(ToJson(type)));
    return found->second;
}
