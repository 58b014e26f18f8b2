#include "Responses.h"

std::string ResponseLinks::Find(const std::string& rel) const {
    auto found = std::ranges::find(links, rel, &GenericLink::rel);
    return found == links.end() ? "" : found->href;
}
