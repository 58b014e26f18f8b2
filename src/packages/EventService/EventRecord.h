#pragma once
#include "base/Json.h"

// The members of an event's record.  Each is listed once, by what becomes of it when the player's two devices meet.
// However often, and in which order, they do, the outcome is the same.
class RecordMembers {
public:
    explicit RecordMembers(Fields& fields) : fields(fields) {}

    // What was bought, claimed, completed or seen: both devices have all of it.
    template<class T> Field& Grows(const char* name, T& value) { return Add({.kind = Grown}, name, value); }
    // What waits until the member `end` has it: a prize until it is claimed.
    template<class T> Field& GrowsUntil(const char* end, const char* name, T& value) {
        return Add({.kind = Grown, .end = end}, name, value);
    }
    // What is collected and spent, as one number or by names: what each device has changed adds up.
    template<class T> Field& AddsUp(const char* name, T& value) { return Add({.kind = Sum}, name, value); }
    // How much of the collected items home has yet to show: all that another device has brought, too.
    template<class T> Field& NotShown(const char* name, T& value) { return Add({.kind = Unshown}, name, value); }
    // A streak, a rank: from the device that has changed this record last.
    template<class T> Field& Latest(const char* name, T& value) { return Add({.kind = LastChanged}, name, value); }
    // What an open level, a shop's stock or a pause needs, and where a motion goes on.  What the player has seen grows,
    // and hides nothing unpaid: a payment asks for what is paid.
    template<class T> Field& StaysHere(const char* name, T& value) { return Add({.kind = Local}, name, value); }
    // Parts of which each belongs together, by their places.  `HowFar()` tells which device has come further.
    template<class T> Field& Furthest(const char* name, std::vector<T>& parts) {
        return Add({.kind = Parts, .howFar = [](void* part) { return static_cast<T*>(part)->HowFar(); }}, name, parts);
    }
    // All members from here on belong together: a card and its numbers.  If the devices have different ones, the one
    // that has come further counts.
    void BelongTo(int whole, int howFar) { card = {int(members.size()), whole, howFar}; }

private:
    friend class MergedRecord;
    enum Kind { Grown, Sum, Unshown, LastChanged, Local, Parts };
    struct Member {
        Kind kind;
        const char* end = nullptr;
        int (*howFar)(void* part) = nullptr;
    };
    struct Card {
        int firstMember = INT_MAX, whole = 0, howFar = 0;
    };
    template<class T> Field& Add(Member member, const char* name, T& value) {
        members.push_back(member);
        return fields(name, value);
    }
    Fields& fields;
    std::vector<Member> members;  // beside the fields
    Card card;
};

// What an event remembers of the player, under the name under which it is stored:
//   struct PicnicSaveData : EventRecord {
//       static constexpr auto Name = "PicnicSaveData";
//       bool HasSeenPopup = false;
//       void List(RecordMembers& members) override { members.Grows("HasSeenPopup", HasSeenPopup); }
//   };
//   event.GetSavedDataOfType<PicnicSaveData>().HasSeenPopup = true;  // it goes with the next save
struct EventRecord : Described {
    virtual void List(RecordMembers& members) = 0;
    void Describe(Fields& fields) final {
        RecordMembers members(fields);
        List(members);
    }
};
