#pragma once
#include <filesystem>

// What a run of `./play --balance` plays.
struct BalancingArguments {
    // From words such as "iterations=50"; of two for one setting the last holds.  Throws std::invalid_argument.
    static BalancingArguments Parse(std::span<const std::string> words);

    int levelStart = 1;
    std::optional<int> levelEnd = {};                    // none: the last level
    int iterations = 50;                                 // attempts at each level
    std::vector<std::filesystem::path> levelFiles = {};  // played as levels 1, 2, ... in place of the shipped ones
};
