/*
 * Keeps what an event has saved of the player and merges it with what another device has saved.
 * Records stay as JSON until they are opened by name; `Serialise()` writes them back. Merging goes
 * member by member, by the kind that the record's `List()` gives each. Amounts that add up are
 * also booked as shares, by device, of what was collected and spent, and a merge works them out
 * anew from these. `NoteChanges()` therefore has to run before `Merge()`, or changes made since
 * the last booking are lost.
 */
#include "EventSavedData.h"

#include "EventsPlayerState.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.SaveData.EventSavedData");
static const JsonStyle storedStyle = {.enumNumbers = true};
// Stands among the names of the records, so no record may be called this.
static constexpr auto sharesName = "Shares";

static Json Written(const Described& record) { return ToJson(&record, fieldType<Described>, storedStyle); }

// ---- The members of a record ----

class MergedRecord {
    // Fields needs something to describe; this adds no members, so the list holds just those of
    // the record. The three members must stay in this order, as each is made from the one before.
    struct Nothing {
        void Describe(Fields&) {}
    } nothing;
    Fields fields{nothing};
    RecordMembers members{fields};

public:
    using enum RecordMembers::Kind;
    // The fields point into the record, so `Set()` changes it at once, and it has to outlive this
    // object.
    explicit MergedRecord(EventRecord& record) { record.List(members); }

    int Size() const { return int(fields.fields.size()); }
    // `RecordMembers::Add()` fills both lists together, so one place means the same member in
    // both.
    const RecordMembers::Member& operator[](int place) const { return members.members[std::size_t(place)]; }
    const Field& At(int place) const { return fields.fields[std::size_t(place)]; }
    Json Get(int place) const { return ToJson(At(place).value, *At(place).type, storedStyle); }
    void Set(int place, const Json& value) { FromJson(value, At(place).value, *At(place).type, storedStyle); }
    Json Get(std::string_view name) const {
        for (int place = 0; place < Size(); ++place)
            if (At(place).name == name) return Get(place);
        throw std::logic_error(fmt::format("a record has no member {}", name));
    }
    // For members of the kind Parts; the others have no `howFar` to call.
    std::vector<int> HowFar(int place) const {
        std::vector<int> each;
        At(place).type->each(At(place).value, [&](auto&, void* part) { each.push_back((*this)[place].howFar(part)); });
        return each;
    }
    // Whether this is a member of a card that the other device has not got.
    bool IsOfOtherCard(int place, const MergedRecord& other) const {
        // Without a card, `firstMember` is INT_MAX, which no place reaches.
        return place >= members.card.firstMember && members.card.whole != other.members.card.whole;
    }
    bool IsFurtherThan(const MergedRecord& other) const {
        const auto &own = members.card, &theirs = other.members.card;
        // If both have come equally far, the greater `whole` wins, so that both devices choose the
        // same card: of (3, 7) and (3, 9) the second.
        return std::pair(own.howFar, own.whole) > std::pair(theirs.howFar, theirs.whole);
    }
};

static bool IsLess(const Json& one, const Json& other) {
    // As texts, 10 would come before 9.
    if (one.is_number_integer() && other.is_number_integer())
        return one.get<std::int64_t>() < other.get<std::int64_t>();
    return PrintJson(one) < PrintJson(other);  // false, a text without letters and an early date are the lesser ones
}

// Of two lists or tables all that is in either, and of two values the greater one.
static Json United(const Json& one, const Json& other) {
    if (one == other || other.is_null()) return one;
    if (one.is_null()) return other;
    Json all = one;
    if (one.is_object()) {
        for (auto& [key, value] : other.items()) all[key] = all.contains(key) ? United(all[key], value) : value;
    } else if (one.is_array()) {
        for (const Json& item : other)
            if (std::ranges::find(one, item) == one.end()) all.push_back(item);
        // Sorted so that both devices end with the same list, whichever merges first: [3, 1] and
        // [2, 1] give [1, 2, 3] either way.
        std::ranges::sort(all.get_ref<Json::array_t&>(), IsLess);
    } else if (IsLess(one, other)) {
        return other;
    }
    return all;
}

// A table loses the keys that `ended` has too, a list the items that are equal to one in `ended`.
static Json Without(Json waiting, const Json& ended) {
    if (waiting.is_object())
        for (auto& [key, item] : ended.items()) waiting.erase(key);
    else
        std::erase_if(waiting.get_ref<Json::array_t&>(),
                      [&](const Json& item) { return std::ranges::find(ended, item) != ended.end(); });
    return waiting;
}

// Compares the parts place by place. With own parts as far as 2 and 5 and the other's as far as 3,
// 4 and 1, the result is their first, the own second and their third. At a tie `IsLess()` decides,
// so that both devices agree. Once one part is appended, so are all after it, hence `far` is not
// read past its end.
static Json FurthestParts(int place, const MergedRecord& own, const MergedRecord& other) {
    Json parts = own.Get(place);
    const Json theirs = other.Get(place);
    const std::vector<int> far = own.HowFar(place), theirFar = other.HowFar(place);
    for (std::size_t i = 0; i < theirs.size(); ++i)
        if (i >= parts.size())
            parts.push_back(theirs[i]);
        else if (far[i] < theirFar[i] || (far[i] == theirFar[i] && IsLess(parts[i], theirs[i])))
            parts[i] = theirs[i];
    return parts;
}

// ---- Shares ----

std::int64_t EventShares::SumOf(const std::string& amount) const {
    std::int64_t sum = 0;
    if (auto each = Collected.find(amount); each != Collected.end())
        for (const auto& [device, share] : each->second) sum += share;
    if (auto each = Spent.find(amount); each != Spent.end())
        for (const auto& [device, share] : each->second) sum -= share;
    return sum;
}

// Books the difference between `sum` and what the shares add up to: if they make 5 and the sum is
// 3, the device's spent share grows by 2. Spending doesn't lower the collected share, because a
// merge takes the greater of two versions of a share and would undo that.
void EventShares::Note(const std::string& amount, std::int64_t sum, const std::string& by) {
    const std::int64_t change = sum - SumOf(amount);
    if (change == 0) return;
    int& share = (change > 0 ? Collected : Spent)[amount][by];
    share = int(std::clamp<std::int64_t>(share + std::abs(change), 0, INT_MAX));
}

void EventSavedData::NoteChanges(const std::string& by, std::int64_t now) {
    for (Entry& entry : entries)
        if (entry.record) Note(entry, by, now);
}

static std::string AmountOf(const std::string& record, const std::string& member) { return record + "." + member; }

// Books the amounts that add up, and stamps the record with a time if a member of the kind
// LastChanged differs from when it was last noted.
void EventSavedData::Note(Entry& entry, const std::string& by, std::int64_t now) {
    if (!entry.stored.is_null()) return;  // it can't be read: nobody has spent what it lacks
    const MergedRecord record(*entry.record);
    Json latest = Json::array();
    for (int place = 0; place < record.Size(); ++place) {
        if (record[place].kind == MergedRecord::LastChanged) latest.push_back(record.Get(place));
        if (record[place].kind != MergedRecord::Sum) continue;
        const std::string member = record.At(place).name, amount = AmountOf(entry.name, member);
        const Json value = record.Get(place);
        if (value.is_object())
            for (auto& [key, sum] : value.items()) shares.Note(AmountOf(amount, key), sum, by);
        else
            shares.Note(amount, value.get<std::int64_t>() - entry.unchanged[member].get<std::int64_t>(), by);
    }
    // The first time there is nothing to compare with, so opening a record is no change.
    if (!entry.latest.is_null() && latest != entry.latest) {
        std::int64_t& last = shares.LastChanges[entry.name];
        // With a last change at 150 and a clock at 100 this gives 151. At INT64_MAX nothing is
        // added, as it would overflow.
        last = std::max(now, last + (last < INT64_MAX));  // also if this device's clock is behind
    }
    entry.latest = std::move(latest);
}

// What both devices have spent of the same is forgiven.
Json EventSavedData::Summed(const Entry& entry, const std::string& member, Json own) const {
    const std::string amount = AmountOf(entry.name, member);
    // If both had the same 10 and one spent 8, the other 7, the shares make -5, and the player has
    // 0.
    auto sumOf = [&](const std::string& each, std::int64_t atStart) {
        return std::clamp<std::int64_t>(atStart + shares.SumOf(each), 0, INT_MAX);
    };
    if (own.is_object()) {
        // The dot keeps out members whose names merely begin alike. Names without a collected
        // share stay as they are.
        for (const auto& [each, byDevice] : shares.Collected)
            if (each.starts_with(amount + ".")) own[each.substr(amount.size() + 1)] = sumOf(each, 0);
    } else if (shares.Collected.contains(amount) || shares.Spent.contains(amount)) {
        own = sumOf(amount, entry.unchanged[member].get<std::int64_t>());
    }
    return own;
}

// ---- Records ----

std::map<std::string, EventSavedData::MakeRecord>& EventSavedData::KnownRecords() {
    static std::map<std::string, MakeRecord> known;
    return known;
}

// Reads just the shares; the records wait as JSON, so that those which this version doesn't know
// survive the next save. If the shares can't be read, they start empty, and opening a record books
// its amounts anew.
EventSavedData::EventSavedData(const Json& stored) {
    for (auto& [name, record] : stored.items())
        if (name != sharesName)
            entries.push_back({name, record, nullptr, nullptr, nullptr});
        else if (!Guard("the shares of an event", [&] { FromJson(record, shares); }))
            shares = {};
}

EventSavedData::Entry& EventSavedData::EntryOf(const std::string& name) {
    for (Entry& entry : entries)
        if (entry.name == name) return entry;
    return entries.emplace_back(name);
}

// The log must not repeat what the record holds: it may be a name or an address.
EventRecord& EventSavedData::Open(Entry& entry, MakeRecord make) {
    if (entry.record) return *entry.record;
    entry.record = make();
    // Taken before anything is read: the defaults are what amounts start from, what a failed read
    // goes back to, and how `Serialise()` sees whether an unreadable record was used.
    entry.unchanged = Written(*entry.record);
    try {
        FromJson(entry.stored, entry.record.get(), fieldType<Described>, storedStyle);
        // From here on the record holds the data. A `stored` left beside a record means that it
        // could not be read.
        entry.stored = nullptr;
    } catch (const DataError& error) {
        const std::string place = Split(error.what(), ", found ")[0];
        debug.Error("[EventService] The saved record \"{}\" can't be read: {}", entry.name, place);
        // The failed read may have set some members already.
        FromJson(entry.unchanged, entry.record.get(), fieldType<Described>, storedStyle);
    }
    // Amounts that no share explains are booked under an empty name instead of a device. If both
    // devices have 10 of these, a merge takes the greater share, 10, and not 20.
    Note(entry, /*by=*/"", 0);
    return *entry.record;
}

bool EventSavedData::TryOpen(Entry& entry) {
    const auto known = KnownRecords().find(entry.name);
    if (!entry.record && known != KnownRecords().end()) Open(entry, known->second);
    return bool(entry.record);
}

Json EventSavedData::Serialise() const {
    Json data = Json::object();
    for (const Entry& entry : entries) {
        Json written = entry.record ? Written(*entry.record) : nullptr;
        // An unreadable record is kept as it came while nobody has changed the defaults that stand
        // in for it; after a change, the new one replaces it.
        const bool isAsItCame = !entry.record || (!entry.stored.is_null() && written == entry.unchanged);
        data[entry.name] = isAsItCame ? entry.stored : std::move(written);
    }
    if (Json written = ToJson(shares); !written.empty()) data[sharesName] = std::move(written);
    return {{"data", data}};
}

// ---- Two devices ----

static Json WithNewItems(Json unshown, const EventShares& before, const EventShares& now) {
    // Adds what the merge has brought: if an item's shares made 5 before and make 8 now, 3 more
    // are to be shown. An amount that fell changes nothing.
    const std::string items = AmountOf(SavedDataCollectedItems::Name, "CollectedItems.");
    for (const auto& [amount, byDevice] : now.Collected) {
        const std::int64_t more = now.SumOf(amount) - before.SumOf(amount);
        if (!amount.starts_with(items) || more < 1) continue;
        const std::string item = amount.substr(items.size());
        unshown[item] = std::min<std::int64_t>(unshown.value(item, 0) + more, INT_MAX);
    }
    return unshown;
}

// All records of both sides are opened first, as this books amounts that no share explains yet.
// Then the shares are united, then the records, and last come the members that depend on the
// united shares or on another member.
void EventSavedData::Merge(const Json& stored) {
    EventSavedData other(stored);
    for (Entry& theirs : other.entries) {
        other.TryOpen(theirs);
        // Makes an own entry for a record that just the other device has, so that the next loop
        // can open it.
        EntryOf(theirs.name);
    }
    for (Entry& own : entries) TryOpen(own);
    const EventShares before = shares;
    // The greater version of each device's share is the later one, so merging the same data again
    // adds nothing.
    FromJson(United(ToJson(before), ToJson(other.shares)), shares);
    for (Entry& theirs : other.entries) {
        Entry& own = EntryOf(theirs.name);
        if (!own.record) {  // only a later version knows it, so this one can't have changed it
            own.stored = std::move(theirs.stored);
            continue;
        }
        if (!theirs.stored.is_null()) continue;  // it can't be read
        auto lastChange = [](const EventShares& of, const Entry& entry) {
            auto found = of.LastChanges.find(entry.name);
            // At equal times the printed values decide, so that both devices take the same side.
            return std::pair(found == of.LastChanges.end() ? 0 : found->second, PrintJson(entry.latest));
        };
        Unite(own, theirs, lastChange(other.shares, theirs) > lastChange(before, own));
        // An own record that could not be read now has the other device's data, and must be booked
        // and saved like any other.
        own.stored = nullptr;
    }
    for (Entry& entry : entries) {
        if (!entry.record) continue;
        MergedRecord record(*entry.record);
        for (int place = 0; place < record.Size(); ++place) {
            // Has to wait until both members are united: a prize that was claimed on the other
            // device must not wait here any longer.
            if (record[place].end) record.Set(place, Without(record.Get(place), record.Get(record[place].end)));
            // Also if the other device's record can't be read: the shares tell what it has collected and spent.
            if (record[place].kind == MergedRecord::Sum && entry.stored.is_null())
                record.Set(place, Summed(entry, record.At(place).name, record.Get(place)));
            if (record[place].kind == MergedRecord::Unshown)
                record.Set(place, WithNewItems(record.Get(place), before, shares));
        }
        // With this, the call below remembers the merged values without stamping a time. It also
        // books what `Summed()` has forgiven: shares of -5 for a count of 0 get 5 under the empty
        // name, the same on both devices.
        entry.latest = nullptr;  // nobody has changed it here
        Note(entry, /*by=*/"", 0);
    }
}

// Amounts and what is not yet shown are left for the last loop of `Merge()`, and local members
// keep their own values.
void EventSavedData::Unite(Entry& own, Entry& other, bool isOtherLater) {
    MergedRecord record(*own.record);
    const MergedRecord theirs(*other.record);
    for (int place = 0; place < record.Size(); ++place) {
        const Json value = record.Get(place);
        switch (record[place].kind) {
        case MergedRecord::Grown:
            // The cards were noted when the two records were listed, so setting the first members
            // of a card doesn't change the choice for the rest, and all come from one device.
            if (!record.IsOfOtherCard(place, theirs))
                record.Set(place, United(value, theirs.Get(place)));
            else if (theirs.IsFurtherThan(record))
                record.Set(place, theirs.Get(place));
            break;
        case MergedRecord::LastChanged:
            if (isOtherLater) record.Set(place, theirs.Get(place));
            break;
        case MergedRecord::Parts: record.Set(place, FurthestParts(place, record, theirs)); break;
        case MergedRecord::Sum:
        case MergedRecord::Unshown:
        case MergedRecord::Local: break;
        }
    }
}
