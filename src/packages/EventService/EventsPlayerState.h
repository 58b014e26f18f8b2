#pragma once
#include "EventSavedData.h"
#include "packages/gamemanager/PlayerState.h"

struct SavedDataCompletedGoal : EventRecord {
    static constexpr auto Name = "CompletedGoals";
    std::vector<std::string> CompletedGoals;
    void List(RecordMembers& members) override { members.Grows("CompletedGoals", CompletedGoals); }
};

struct SavedDataCollectedItems : EventRecord {
    static constexpr auto Name = "CollectedItems";
    std::map<std::string, int> CollectedItems;
    void List(RecordMembers& members) override { members.AddsUp("CollectedItems", CollectedItems); }
};

struct SavedDataRewards : EventRecord {  // a reward is in one of them at most
    static constexpr auto Name = "Rewards";
    std::vector<std::string> Claimable, Claimed;
    void List(RecordMembers& members) override {
        members.GrowsUntil("Claimed", "Claimable", Claimable);
        members.Grows("Claimed", Claimed);
    }
};

struct SavedDataEvent : EventRecord {
    static constexpr auto Name = "Event";
    DateTime TerminationTime;  // when the server took the report of the event's end; the earliest date: not yet
    // It ends on each device by itself: the player may have taken part on one of them only.
    void List(RecordMembers& members) override { members.StaysHere("TerminationTime", TerminationTime); }
};

// The part of the player's save that belongs to the events.  Records come into being when they are first asked for; a
// reference to one is good until the next frame, as another save may replace them all.
class EventsPlayerState : public IPlayerStateProvider, public Tracked {
public:
    Event<> OnSaveDataChanged;  // records were replaced, merged or removed
    std::function<std::string()> deviceId = [] { return std::string("device"); };
    std::function<DateTime()> now = DateTime::UtcNow;

    std::string Name() const override { return "EventsPlayerState"; }
    Json GetStateData() override;
    void MergeStateData(const Json& others) override;
    void LoadStateData(const Json& serialisedData) override;
    void Clear() override;

    EventSavedData& GetOrCreateEventData(const std::string& eventId) { return eventData[eventId]; }
    // For what is not this device's own deed.  What `change` does to amounts counts once under this name, however many
    // of the player's devices do it, and to the latest members less than what another device has done since.
    void ChangeOnce(const std::string& eventId, const std::string& name, const std::function<void()>& change);
    void PurgeUnreferencedData(const std::vector<std::string>& listedIds);

private:
    void NoteChanges(EventSavedData& event) { event.NoteChanges(deviceId(), now().ToEpochMilliseconds()); }
    std::map<std::string, EventSavedData> eventData;
    std::map<std::string, Json> unreadable;  // events whose data is no list of records
};
