/*
 * Searches answers for headers, links and error lists, giving an empty string where a header or
 * link is missing.
 */
#include "Responses.h"

#include "packages/serialisation/Serialisation.h"

std::string BaseResponse::Header(const std::string& name) const {
    auto found = Headers.find(name);
    return found == Headers.end() ? "" : found->second;
}

void BaseResponseWithErrors::ConvertToError(const std::string& errorMessage) {
    try {
        // Reading throws before the assignment, so a failure leaves Errors empty.
        Errors = Deserialize<BaseResponseWithErrors>(errorMessage).Errors;  // names are read in any case
    } catch (const DataError&) {}
}

std::string FindLink(const std::vector<GenericLink>& links, std::string_view rel) {
    auto found = std::ranges::find(links, rel, &GenericLink::rel);
    return found == links.end() ? "" : found->href;
}
