#include "EventsPlayerState.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.SaveData.EventsPlayerState");
static const JsonStyle storedStyle = {.enumNumbers = true};

static Json Written(const Described& record) { return ToJson(&record, fieldType<Described>, storedStyle); }

EventSavedData::EventSavedData(const Json& stored) {
    for (auto& [name, record] : stored.items()) entries.push_back({name, record, nullptr, nullptr});
}

EventSavedData::Entry& EventSavedData::EntryOf(const char* name) {
    for (Entry& entry : entries)
        if (entry.name == name) return entry;
    return entries.emplace_back(name);
}

// The log must not repeat what the record holds: it may be a name or an address.
void EventSavedData::Read(Entry& entry, std::unique_ptr<Described> record) {
    entry.unchanged = Written(*record);
    entry.record = std::move(record);
    if (entry.stored.is_null()) return;
    try {
        FromJson(entry.stored, entry.record.get(), fieldType<Described>, storedStyle);
        entry.stored = nullptr;
    } catch (const DataError& error) {
        const std::string place = Split(error.what(), ", found ")[0];
        debug.Error("[EventService] The saved record \"{}\" can't be read: {}", entry.name, place);
        FromJson(entry.unchanged, entry.record.get(), fieldType<Described>, storedStyle);
    }
}

Json EventSavedData::Serialise() const {
    Json data = Json::object();
    for (const Entry& entry : entries) {
        Json written = entry.record ? Written(*entry.record) : nullptr;
        const bool isAsItCame = !entry.record || (!entry.stored.is_null() && written == entry.unchanged);
        data[entry.name] = isAsItCame ? entry.stored : std::move(written);
    }
    return {{"data", data}};
}

// A record that is new says nothing yet, and one that nobody has asked for can't have changed.
Json EventSavedData::DeedsIn(const Json& serialised) const {
    Json deeds = Json::object();
    for (const Entry& entry : entries) {
        if (!entry.record) continue;
        Json record = serialised.value("data", Json::object()).value(entry.name, entry.unchanged);
        if (!record.is_object()) continue;
        for (auto& [member, value] : entry.unchanged.items())
            if (record.contains(member) && record[member] == value) record.erase(member);
        entry.leaveOutWhatIsNoticed(record);
        if (!record.empty()) deeds[entry.name] = std::move(record);
    }
    return deeds;
}

bool EventsPlayerState::HasPlayerActed(const Json& before, const Json& now) {
    auto deedsIn = [](const Json& state, const std::string& id, const EventSavedData& event) {
        return event.DeedsIn(state.is_object() ? state.value(id, Json::object()) : Json::object());
    };
    return std::ranges::any_of(eventData, [&](const auto& event) {
        return deedsIn(before, event.first, event.second) != deedsIn(now, event.first, event.second);
    });
}

Json EventsPlayerState::GetStateData() {
    Json state = Json::object();
    for (auto& [id, event] : unreadable) state[id] = event;
    for (auto& [id, data] : eventData) state[id] = data.Serialise();
    return state;
}

void EventsPlayerState::LoadStateData(const Json& serialisedData) {
    if (serialisedData.is_object())
        for (auto& [id, event] : serialisedData.items()) {
            auto data = event.is_object() ? event.find("data") : event.end();
            if (data != event.end() && data->is_object()) {
                eventData.insert_or_assign(id, EventSavedData(*data));
                continue;
            }
            debug.Error("[EventService] The saved data of the event '{}' can't be read", id);
            unreadable[id] = event;
        }
    OnSaveDataChanged.Raise();
}

void EventsPlayerState::Clear() {
    eventData.clear();
    unreadable.clear();
    OnSaveDataChanged.Raise();
}

void EventsPlayerState::PurgeUnreferencedData(const std::vector<std::string>& listedIds) {
    auto isGone = [&](const auto& event) { return std::ranges::find(listedIds, event.first) == listedIds.end(); };
    std::erase_if(eventData, isGone);
    std::erase_if(unreadable, isGone);
    OnSaveDataChanged.Raise();
}
