#pragma once
#include "base/Json.h"

// For services that only take texts.  Lists and objects become compact JSON.
inline std::string PropertyText(const Json& value) {
    if (value.is_null()) return "";
    if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
    return value.is_string() ? value.get<std::string>() : PrintJson(value);
}
