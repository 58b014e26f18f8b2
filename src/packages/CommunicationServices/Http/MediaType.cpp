/*
 * Cuts the Content-Type header at its first semicolon, trims and lowers it.
 */
#include "MediaType.h"

std::string MediaTypeOf(const HttpResponse& response) {
    auto type = response.Headers.find("Content-Type");
    return type == response.Headers.end() ? "" : ToLower(Trimmed(type->second.substr(0, type->second.find(';'))));
}
