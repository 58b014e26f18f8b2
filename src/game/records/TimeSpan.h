#pragma once
#include "base/Base.h"

// A duration as data files write it: "[-][days.]hh:mm:ss[.fraction]".
struct TimeSpan {
    Duration duration{};

    // Also takes the short forms of JSON rules: "hours:minutes", or a whole number of days.
    static std::optional<Duration> TryParse(std::string_view text);
    static TimeSpan FromText(const std::string& text);  // throws DataError
    std::string ToText() const;
    auto operator<=>(const TimeSpan&) const = default;
};
