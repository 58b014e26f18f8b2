/*
 * Splits names at their first separator, and groups JSON values by owner under their full names.
 */
#include "ResourceKey.h"

std::optional<ResourceKey> TryParseResourceKey(const std::string& text, char separator) {
    const auto end = text.find(separator);
    if (end == std::string::npos) return std::nullopt;
    // An empty owner passes: ".x" gives "" and "x".
    return ResourceKey{text.substr(0, end), text.substr(end + 1), separator};
}

Json GetGroupedSerializedProperties(const Json& values, char separator) {
    Json groups = Json::object();
    for (auto& [name, value] : values.items()) {
        auto key = TryParseResourceKey(name, separator);
        if (!key) return Json::object();
        groups[key->OwnerID][name] = value;
    }
    return groups;
}
