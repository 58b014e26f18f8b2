#include "EventsInLevels.h"

#include "game/events/QJEventServiceHelper.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"

using namespace QJEventServiceHelper;

void EventsInLevels::AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType type, int quantity) {
    for (const Ref<SharedEvent>& event : GetActiveEvents(service))
        Guard("an event that a level has items for", [&] { event->TryAddCollectibles(type, quantity); });
}

std::vector<ILevelEarnings::DoubleReward> EventsInLevels::ActiveDoubleRewards() const {
    std::vector<DoubleReward> rewards;
    for (const auto& event : Of<DoubleCollectableEvent>(GetActiveEvents(service)))
        rewards.push_back({event->GetTargetEvent(),
                           [event](int value) { return event ? event->GetMultipliedRewardValue(value) : value; }});
    return rewards;
}

std::vector<int> EventsInLevels::CurrentlyObtainableTokens(GMCEventType type) const {
    std::vector<int> amounts;
    for (const Ref<SharedEvent>& event : GetActiveEvents(service))
        if (event->EventType() == type)
            for (const EventCollectible& collectible : event->Collectibles())
                amounts.push_back(event->CalculateQuantityToCollect(collectible.Type, 1));
    return amounts;
}

std::vector<Ref<ILevelResultListener>> EventsOfHub::ActiveEvents() const {
    return Of<ILevelResultListener>(GetActiveEvents(service));
}

bool EventsOfHub::HasCollectablesToLose() const {
    return std::ranges::any_of(GetAvailableEvents(service),
                               [](const auto& event) { return event->HasCollectablesToLose(); });
}

void EventsOfHub::GetPotentialEventCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    for (const Ref<SharedEvent>& event : GetAvailableEvents(service)) event->GetPotentialCollectables(items, accepted);
}

std::vector<Ref<IMultiplierEvent>> EventsOfHub::GetAllActiveMultiplierEvents() const {
    return Of<IMultiplierEvent>(GetActiveEvents(service));
}
