/*
 * Declares the two views of the live events that the rest of the game works with: one takes part
 * in a level with trackers that it owns, the other passes the hub's questions on to the events.
 * Both keep the service by reference and ask it at each call, so it must outlive them. In a level
 * the order is AddToLevel, play, SubmitProgressToEvent, then ResetTrackers.
 */
#pragma once
#include "ObjectiveTrackers.h"
#include "game/events/SharedEvent.h"
#include "game/level/services/ILiveEvents.h"

class QJEventService;

// The running events, as levels see them.
class EventsInLevels : public ILiveEvents {
public:
    explicit EventsInLevels(const EventService& service);

    // The constructor leaves it empty, and until it is set EndOfContentEvent and GetLevelNumber
    // return nothing.
    Ref<const QJEventService> settingsEvents;
    std::optional<EndOfContent> EndOfContentEvent() const override;
    std::optional<int> GetLevelNumber(bool withWinOffset) const override;

    void AddToLevel(LevelSetup& setup) override;
    void SubmitProgressToEvent() override;
    void ResetTrackers() override;
    void CompleteCollectibleCurrencyLevel() override;
    int MultiplyEventCurrencyIfNeeded(int tokens) const override;
    int GetEventOfTypeProgress(GMCEventType type) const;  // on the board of this level
    int CountedFor(const SharedEvent& event) const;
    void ChangeCount(const SharedEvent& event, int change);  // for testers
    void AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType type, int quantity) override;

    bool IsFirstTryCompletionRunning() const override;
    void ShowAttemptPanel(SceneObject& place) override;
    bool IsInGiveaway() const override;
    void ShowGiveawayProgressBar(SceneObject& place, bool isAnimated) override;

private:
    const EventService& service;
    // Each tracker needs a fixed address while the list grows, since it puts a pointer to itself
    // into the board's actions.
    std::vector<std::unique_ptr<EventObjectiveTracker>> trackers;  // of the last level
    // Stands outside the list because it has nothing to reset or submit: it adds straight to the
    // level's account.
    RocketsCreationAnalyticsObjectiveTracker rockets;
};

// The events as the hub sees them, which tells them of each level's result.
class EventsOfHub : public IHubEvents {
public:
    explicit EventsOfHub(const EventService& service) : service(service) {}
    std::vector<Ref<ILevelResultListener>> ActiveEvents() const override;
    bool HasCollectablesToLose() const override;
    void GetPotentialEventCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const override;
    void AddToLevelReport(LevelReport& report) const override;
    std::vector<Ref<IMultiplierEvent>> GetAllActiveMultiplierEvents() const override;

private:
    const EventService& service;
};
