#pragma once
#include "base/Base.h"

// What a won level brings, and the curve of the player levels: the step from level n to the next costs
// xpPerLevelPlayed * (xpToNextLevelOffset + n).
struct XPConfig {
    static constexpr auto ConfigPath = "MetaGameConfigs/PlayerExperienceConfig";
    // What is wrong with the file is logged, and gives the defaults.
    static XPConfig Read(const std::optional<std::string>& file);

    int xpPerLevelPlayed = 10;
    std::vector<int> bespokeXPPerLevelList;  // for the first levels
    int xpToNextLevelOffset = 4;

    void Describe(Fields& fields);
};
