#pragma once
#include "EventComponents.h"

class EventSavedData;

// Counts what the player has collected in one event.  It takes only items that the event's content lists.
class ComponentProxyCollectableItems {
public:
    using Perform = std::function<void(const std::function<void()>& change)>;
    ComponentProxyCollectableItems(const EventComponents& components, std::function<EventSavedData&()> savedData,
                                   Perform perform)
        : components(components),
          savedData(std::move(savedData)),
          perform(std::move(perform)) {}

    std::vector<std::string> CollectableItemsIds() const;
    std::optional<int> TryGetCollectedItemValue(const std::string& itemId) const;
    bool CollectItemById(const std::string& itemId, unsigned amount);  // false for an item that is not listed
    bool ConsumeItemById(const std::string& itemId, unsigned amount);  // never below 0
    bool HasCollectedSomething() const;

private:
    bool IsListed(const std::string& itemId) const;
    const EventComponents& components;
    const std::function<EventSavedData&()> savedData;
    const Perform perform;
};
