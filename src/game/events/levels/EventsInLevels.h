#pragma once
#include "game/events/SharedEvent.h"
#include "game/level/services/ILiveEvents.h"
#include "game/match/ILevelEarnings.h"

// The running events, as levels see them.
class EventsInLevels : public ILiveEvents, public ILevelEarnings {
public:
    explicit EventsInLevels(const EventService& service) : service(service) {}

    void AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType type, int quantity) override;

    std::vector<DoubleReward> ActiveDoubleRewards() const override;
    std::vector<int> CurrentlyObtainableTokens(GMCEventType type) const override;

private:
    const EventService& service;
};

// The same for the hub, which tells the events of each level's result.
class EventsOfHub : public IHubEvents {
public:
    explicit EventsOfHub(const EventService& service) : service(service) {}
    std::vector<Ref<ILevelResultListener>> ActiveEvents() const override;
    bool HasCollectablesToLose() const override;
    void GetPotentialEventCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    std::vector<Ref<IMultiplierEvent>> GetAllActiveMultiplierEvents() const override;

private:
    const EventService& service;
};
