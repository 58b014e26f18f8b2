#pragma once
#include "base/Base.h"

// The picture and the localisation keys of each item that can be won or bought.
struct RewardSpriteConfig {
    struct Item {
        std::string sprite, ItemTypeLocKeySingular, ItemTypeLocKeyPlural;
        void Describe(Fields& fields);
    };
    std::map<std::string, Item> itemMap;

    std::string GetSpriteForItem(const std::string& item) const;  // both return "" for an unknown item
    std::string GetLocalizationKeyForItemType(const std::string& itemType, bool singular) const;
    void Describe(Fields& fields) { fields("itemMap", itemMap); }
};
