/*
 * Reads and changes the player's counts in the event's SavedDataCollectedItems record. An item
 * counts as listed if its `type` is among the event's components; the methods that take an id
 * check this and refuse other items. Both methods that change a count do so inside `perform`, so a
 * new one should as well.
 */
#include "ComponentProxyCollectableItems.h"

#include "EventsPlayerState.h"

bool ComponentProxyCollectableItems::IsListed(const std::string& itemId) const {
    return !itemId.empty() && std::ranges::any_of(components.collectableItems, [&](const auto& item) {
        return item.second.type == itemId;
    });
}

std::vector<std::string> ComponentProxyCollectableItems::CollectableItemsIds() const {
    std::vector<std::string> ids;
    for (auto& [rel, item] : components.collectableItems) ids.push_back(item.type);
    return ids;
}

// No value means that the event doesn't list the item; 0 means that it does, but none was
// collected.
std::optional<int> ComponentProxyCollectableItems::TryGetCollectedItemValue(const std::string& itemId) const {
    if (!IsListed(itemId)) return std::nullopt;
    const auto& items = savedData().GetSavedDataOfType<SavedDataCollectedItems>().CollectedItems;
    auto found = items.find(itemId);
    return found == items.end() ? 0 : std::max(found->second, 0);  // a damaged save may hold any number
}

bool ComponentProxyCollectableItems::CollectItemById(const std::string& itemId, unsigned amount) {
    if (!IsListed(itemId)) return false;
    perform([&] {
        int& count = savedData().GetSavedDataOfType<SavedDataCollectedItems>().CollectedItems[itemId];
        // The sum is made in 64 bits and capped, as INT_MAX + 5 would overflow an int.
        count = int(std::min<std::int64_t>(std::int64_t(std::max(count, 0)) + amount, INT_MAX));
    });
    return true;
}

bool ComponentProxyCollectableItems::ConsumeItemById(const std::string& itemId, unsigned amount) {
    auto& items = savedData().GetSavedDataOfType<SavedDataCollectedItems>().CollectedItems;
    auto found = items.find(itemId);
    // An item without a saved count is refused, but one with too small a count is not: 3 less 5
    // leaves 0 and returns true.
    if (!IsListed(itemId) || found == items.end()) return false;
    perform([&] { found->second = int(std::max<std::int64_t>(std::int64_t(found->second) - amount, 0)); });
    return true;
}

bool ComponentProxyCollectableItems::HasCollectedSomething() const {
    return std::ranges::any_of(CollectableItemsIds(),
                               [&](const std::string& id) { return *TryGetCollectedItemValue(id) > 0; });
}
