#include "Responses.h"

std::string BaseResponse::Header(const std::string& name) const {
    auto found = Headers.find(name);
    return found == Headers.end() ? "" : found->second;
}

std::string ResponseLinks::Find(const std::string& rel) const {
    auto found = std::ranges::find(links, rel, &GenericLink::rel);
    return found == links.end() ? "" : found->href;
}
