#pragma once
#include "base/Base.h"

// A duration as data files write it: "[-][days.]hh:mm:ss[.fraction]".
struct TimeSpan {
    Duration duration{};

    static TimeSpan FromText(const std::string& text);  // throws DataError
    std::string ToText() const;
    auto operator<=>(const TimeSpan&) const = default;
};
