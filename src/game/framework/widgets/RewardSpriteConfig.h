#pragma once
#include "base/Base.h"

// The picture of each item that can be won or bought.
struct RewardSpriteConfig {
    std::map<std::string, std::string> itemMap;

    std::string GetSpriteForItem(const std::string& item) const {  // "" for an unknown one
        auto found = itemMap.find(item);
        return found == itemMap.end() ? "" : found->second;
    }
    void Describe(Fields& fields) { fields("itemMap", itemMap); }
};
