#pragma once
#include "EventRecord.h"

#include <deque>

template<class T>
concept SavedDataModel = IsA<T, EventRecord> && requires { std::string(T::Name); };

// Who has changed the amounts of an event, and by how much.  The records themselves hold the sums, for a version that
// does not know of shares: what that has changed counts under no name.
struct EventShares {
    using Amounts = std::map<std::string, std::map<std::string, int>>;  // by amount and device; they only grow
    Amounts Collected, Spent;
    std::map<std::string, std::int64_t> LastChanges;  // of the latest members, by record, in milliseconds

    std::int64_t SumOf(const std::string& amount) const;
    void Note(const std::string& amount, std::int64_t sum, const std::string& by);
    void Describe(Fields& fields) {
        fields("Collected", Collected).OmitEmpty();
        fields("Spent", Spent).OmitEmpty();
        fields("LastChanges", LastChanges).OmitEmpty();
    }
};

// The records of one event.  One that can't be read, or that nobody has asked for, is saved as it came.
class EventSavedData {
public:
    EventSavedData() = default;
    explicit EventSavedData(const Json& stored);

    template<SavedDataModel T> T& GetSavedDataOfType() {
        (void)isKnown<T>;
        return static_cast<T&>(Open(EntryOf(T::Name), &Make<T>));
    }
    Json Serialise() const;

    // Enters under this name what has changed since the last call.  What two devices enter under one name counts once,
    // so each has a name of its own.
    void NoteChanges(const std::string& by, std::int64_t now = 0);
    void Merge(const Json& stored);  // another device's; what has changed here was noted

private:
    using MakeRecord = std::unique_ptr<EventRecord> (*)();
    struct Entry {
        std::string name;
        Json stored;                          // as it came; null for a new one, and for one that was read
        std::unique_ptr<EventRecord> record;  // once somebody has asked for it
        Json unchanged;                       // what a new record is written as
        Json latest;                          // its latest members, when changes were last noted
    };
    template<class T> static std::unique_ptr<EventRecord> Make() { return std::make_unique<T>(); }
    // Every record that the program asks for anywhere, so that a merge knows it before.
    static std::map<std::string, MakeRecord>& KnownRecords();
    template<class T> static inline const bool isKnown = KnownRecords().emplace(T::Name, &Make<T>).second;

    Entry& EntryOf(const std::string& name);
    EventRecord& Open(Entry& entry, MakeRecord make);
    bool TryOpen(Entry& entry);
    void Note(Entry& entry, const std::string& by, std::int64_t now);
    void Unite(Entry& own, Entry& other, bool isOtherLater);
    Json Summed(const Entry& entry, const std::string& member, Json own) const;

    std::deque<Entry> entries;  // which stay where they are
    EventShares shares;
};
