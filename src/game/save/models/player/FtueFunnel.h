#pragma once
#include <span>
#include <string_view>

// A step of the funnel by which analytics follow a new player through the first levels.
struct FtueFunnelStep {
    static constexpr int lastLevel = 33;  // no step is reported after it

    int number;  // the last ones share theirs
    std::string_view key, origin;

    bool IsRepeatable() const { return number < 0; }
    static std::span<const FtueFunnelStep> All();
    static const FtueFunnelStep* Find(std::string_view key);
};
