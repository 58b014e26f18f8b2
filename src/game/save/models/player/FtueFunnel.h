#pragma once
#include <string_view>

// A step of the funnel by which analytics follow a new player through the first levels.
struct FtueFunnelStep {
    static constexpr int lastLevel = 33;  // no step is reported after it

    int number;  // the last ones share theirs
    std::string_view key, origin;

    bool IsRepeatable() const { return number < 0; }
    static const FtueFunnelStep* Find(std::string_view key);
};
