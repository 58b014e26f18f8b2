#include "RewardSpriteConfig.h"

void RewardSpriteConfig::Item::Describe(Fields& fields) {
    fields("sprite", sprite);
    fields("ItemTypeLocKeySingular", ItemTypeLocKeySingular);
    fields("ItemTypeLocKeyPlural", ItemTypeLocKeyPlural);
}

std::string RewardSpriteConfig::GetSpriteForItem(const std::string& item) const {
    auto found = itemMap.find(item);
    return found == itemMap.end() ? "" : found->second.sprite;
}

std::string RewardSpriteConfig::GetLocalizationKeyForItemType(const std::string& itemType, bool singular) const {
    auto found = itemMap.find(itemType);
    if (found == itemMap.end()) return "";
    return singular ? found->second.ItemTypeLocKeySingular : found->second.ItemTypeLocKeyPlural;
}
