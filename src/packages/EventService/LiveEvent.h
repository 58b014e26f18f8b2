#pragma once
#include "ComponentProxyCollectableItems.h"
#include "EventsPlayerState.h"
#include "FSMModule.h"
#include "InboxModule.h"
#include "ProgressModule.h"
#include "TaskManager.h"
#include "packages/CommunicationServices/Utils/BackOff.h"
#include "packages/ContentEngineService/CatalogModels.h"

class EventService;
class GmContentEngineService;
class LeaderboardModule;
class LiveEvent;

// A type of event that the game can run.  The server lists only events of these types.
struct LiveEventType {
    std::string TypeAndVersion;  // "chain-offer.event.qj.v1.1"
    std::string Name;            // for logs
    std::string ViewType;        // of the part of the content that has the type's own texts, pictures and numbers
    std::function<std::unique_ptr<LiveEvent>(EventService& service)> create;

    std::string MediaType() const { return fmt::format("application/vnd.vantrel.events.{}+json", TypeAndVersion); }
};

// The ids of the states that the game asks about.
namespace EventStates {
inline constexpr auto PreAnnouncement = "PreAnnouncementStateId", Loading = "LoadingState",
                      Announcement = "AnnouncementState", Promote = "PromoteEventState", Active = "ActiveState",
                      Participant = "ParticipantState", Complete = "CompleteState", Ending = "EndingState",
                      Terminated = "TerminatedState";
}

// One timed event that the server offers the player.  The event service alone owns it, and drops it when it is no
// longer listed: hold a Ref, or its id.  It advances only while the main menu runs.
class LiveEvent : public Tracked {
public:
    explicit LiveEvent(EventService& service);

    // ---- As the catalogue has it ----
    const LiveEventType& Type() const { return *type; }
    const std::string& Id() const { return entry.ContentId; }
    DateTime StartTime, EndTime;
    const EventPlayerDataModel& PlayerData() const { return entry.PlayerData; }
    const AnalyticsModelEvent& Analytics() const { return entry.ContentAnalyticsId; }
    const Json& CustomPayload() const { return entry.CustomPayload; }
    EventComponents Components;
    std::string GetLocalisedText(const std::string& textId) const;  // empty without one
    std::string GetAssetPath(const std::string& assetId) const;     // of an installed file or folder; empty without one
    bool UsesFile(const std::string& address) const {
        return std::ranges::count(entry.Assets, address, &AssetsModel::href) > 0;
    }

    // ---- The player's part ----
    template<SavedDataModel T> T& GetSavedDataOfType() const { return SavedData().GetSavedDataOfType<T>(); }
    InboxModule Inbox;
    ComponentProxyCollectableItems Items;
    ProgressModule Progress;
    TaskManager Tasks;
    Ref<LeaderboardModule> Leaderboard;  // where the event ranks its players; most have none
    bool CollectItemById(const std::string& itemId, unsigned amount);                     // which is news, too
    void ChangeOnce(const std::string& name, const std::function<void()>& change) const;  // see EventsPlayerState
    // Whether what the player's devices have collected adds up.  The higher number counts where a server has added it
    // up already, or where both may have taken the same step.
    virtual bool AddsUpDevices() const { return true; }

    // ---- Where it stands ----
    const FSMState& CurrentState() const { return states->CurrentState(); }
    bool IsInState(const std::string& stateId) const { return CurrentState().Id == stateId; }
    EventStateCategory Category() const { return CurrentState().Category; }
    DateTime Now() const;

    // ---- For the service ----
    Ref<GmContentEngineService> Server() const;
    void UpdateData(const LiveEventType& ofType, const EventModel& listed);  // throws DataError
    void Initialise();                                                       // once, after the first data
    void Update();
    bool ShouldTerminate() const;  // it is over, and the server has not taken the report yet
    Task<> TerminateEvent();       // sends that report

protected:
    virtual std::vector<FSMState> States();  // it begins in the first
    virtual bool HasCompleted() const = 0;   // whether the player has: for the report
    virtual void OnDataUpdated() {}          // throws DataError when the type can't do with what it got
    virtual void OnInitialise() {}
    virtual void OnUpdate() {}
    virtual void TakeUpClaims() {}  // that were lost where a version before has merged all events as one

    // For a table of states:  {EventStates::Ending, When(&PicnicEvent::IsOver)}
    template<class T> std::function<bool()> When(bool (T::*rule)() const) const {
        return [self = static_cast<const T*>(this), rule] { return (self->*rule)(); };
    }
    EventService& service;

private:
    EventSavedData& SavedData() const;
    const LiveEventType* type = nullptr;
    EventModel entry;
    std::optional<FSMModule> states;
    BackOffTracker<std::string> tasksToRepeat = BackOffTracker<std::string>::CreateBackOffTrackerFullJitter(5, 600);
};
