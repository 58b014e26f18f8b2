#pragma once
#include "base/Base.h"

// As the server writes it.
inline std::optional<DateTime> SeasonEnd(const std::string& text) {
    try {
        return DateTime::FromText(text);
    } catch (const DataError&) { return {}; }
}
