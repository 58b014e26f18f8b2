#pragma once
#include "packages/gamemanager/PlayerState.h"

// What an event remembers of the player, in records.  Each is a class with the name under which it is stored:
//   struct PicnicSaveData : Described {
//       static constexpr auto Name = "PicnicSaveData";
//       bool HasSeenPopup = false;
//       void Describe(Fields& fields) override { fields("HasSeenPopup", HasSeenPopup); }
//   };
//   event.GetSavedDataOfType<PicnicSaveData>().HasSeenPopup = true;  // it goes with the next save
//
// Of two devices the one counts on which the player has last done something in an event.  A record may have members
// that change without him.  It says so with a function that takes them out of its stored form:
//       static void LeaveOutWhatIsNoticed(Json& record) { record.erase("HasSeenPopup"); }
template<class T>
concept SavedDataModel = IsA<T, Described> && requires { std::string(T::Name); };

struct SavedDataCompletedGoal : Described {
    static constexpr auto Name = "CompletedGoals";
    static void LeaveOutWhatIsNoticed(Json& record) { record.clear(); }
    std::vector<std::string> CompletedGoals;
    void Describe(Fields& fields) override { fields("CompletedGoals", CompletedGoals); }
};

struct SavedDataCollectedItems : Described {
    static constexpr auto Name = "CollectedItems";
    std::map<std::string, int> CollectedItems;
    void Describe(Fields& fields) override { fields("CollectedItems", CollectedItems); }
};

struct SavedDataRewards : Described {  // a reward is in one of them at most
    static constexpr auto Name = "Rewards";
    static void LeaveOutWhatIsNoticed(Json& record) { record.erase("Claimable"); }
    std::vector<std::string> Claimable, Claimed;
    void Describe(Fields& fields) override {
        fields("Claimable", Claimable);
        fields("Claimed", Claimed);
    }
};

struct SavedDataEvent : Described {
    static constexpr auto Name = "Event";
    static void LeaveOutWhatIsNoticed(Json& record) { record.clear(); }
    DateTime TerminationTime;  // when the server took the report of the event's end; the earliest date: not yet
    void Describe(Fields& fields) override { fields("TerminationTime", TerminationTime); }
};

// The records of one event.  One that can't be read, or that nobody has asked for, is saved as it came.
class EventSavedData {
public:
    EventSavedData() = default;
    explicit EventSavedData(const Json& stored);

    template<SavedDataModel T> T& GetSavedDataOfType() {
        Entry& entry = EntryOf(T::Name);
        if (!entry.record) {
            if constexpr (requires(Json& json) { T::LeaveOutWhatIsNoticed(json); })
                entry.leaveOutWhatIsNoticed = &T::LeaveOutWhatIsNoticed;
            Read(entry, std::make_unique<T>());
        }
        return static_cast<T&>(*entry.record);
    }
    Json Serialise() const;
    Json DeedsIn(const Json& serialised) const;  // what the player has done, by record

private:
    struct Entry {
        std::string name;
        Json stored;                        // as it came; null for a new one
        std::unique_ptr<Described> record;  // once somebody has asked for it
        Json unchanged;                     // what a new record is written as
        void (*leaveOutWhatIsNoticed)(Json& record) = [](Json&) {};
    };
    Entry& EntryOf(const char* name);
    static void Read(Entry& entry, std::unique_ptr<Described> record);
    std::vector<Entry> entries;
};

// The part of the player's save that belongs to the events.  Records come into being when they are first asked for; a
// reference to one is good until the next frame, as a merge replaces them all.
class EventsPlayerState : public IPlayerStateProvider, public Tracked {
public:
    Event<> OnSaveDataChanged;  // all records were replaced, or some removed

    std::string Name() const override { return "EventsPlayerState"; }
    Json GetStateData() override;
    bool HasPlayerActed(const Json& before, const Json& now) override;
    void LoadStateData(const Json& serialisedData) override;
    void Clear() override;

    EventSavedData& GetOrCreateEventData(const std::string& eventId) { return eventData[eventId]; }
    void PurgeUnreferencedData(const std::vector<std::string>& listedIds);

private:
    std::map<std::string, EventSavedData> eventData;
    std::map<std::string, Json> unreadable;  // events whose data is no list of records
};
