#include "Rewards.h"

#include "engine/Widgets.h"

// ---- Pictures and words of items ----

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

// ---- Views ----

Ref<SceneObject> RewardView::CollectionStart() const { return icon ? Ref(&icon->Object()) : nullptr; }

void RewardView::SetTrigger(const std::string& trigger) {
    if (animator) animator->SetTrigger(trigger);
}

void RewardView::SetState(const std::string& state) {
    if (animator) animator->Play(state);
}

void RewardView::Describe(Fields& fields) {
    fields("icon", icon);
    fields("quantityText", quantityText);
    fields("infiniteTimerRoot", infiniteTimerRoot);
    fields("infiniteTimerText", infiniteTimerText);
    fields("infinitySymbol", infinitySymbol);
    fields("animator", animator);
}

std::vector<int> RewardContainerUtils::CalculateRewardContainer(int rewards, int rows) {
    std::vector<int> counts(std::size_t(std::max(rows, 0)));
    int used = std::min(int(std::sqrt(float(rewards))), rows);
    if (used < 1) return counts;
    int longest = (rewards + used - 1) / used, shorter = used * longest - rewards;
    for (int i = 0; i < used; ++i) counts[std::size_t(i)] = i < used - shorter ? longest : longest - 1;
    return counts;
}
