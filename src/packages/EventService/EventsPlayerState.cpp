/*
 * Turns the records of all events into one JSON object, keyed by event id, and back. Loading
 * replaces an event's records, merging unites them with another device's, and purging removes
 * those of unlisted events. Data of an unexpected form is kept apart and saved again as it came.
 * Changes are noted under the device's name before each save and merge, so that the sums can be
 * told apart by who made them.
 */
#include "EventsPlayerState.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.SaveData.EventsPlayerState");

Json EventsPlayerState::GetStateData() {
    Json state = Json::object();
    // Written first, so that readable records of the same id take their place below.
    for (auto& [id, event] : unreadable) state[id] = event;
    for (auto& [id, event] : eventData) {
        NoteChanges(event);
        state[id] = event.Serialise();
    }
    return state;
}

static const Json* RecordsOf(const Json& event) {
    const auto data = event.is_object() ? event.find("data") : event.end();
    return data != event.end() && data->is_object() ? &*data : nullptr;
}

void EventsPlayerState::LoadStateData(const Json& serialisedData) {
    if (serialisedData.is_object())
        for (auto& [id, event] : serialisedData.items()) {
            if (const Json* records = RecordsOf(event)) {
                eventData.insert_or_assign(id, EventSavedData(*records));
                continue;
            }
            debug.Error("[EventService] The saved data of the event '{}' can't be read", id);
            unreadable[id] = event;
        }
    OnSaveDataChanged.Raise();
}

void EventsPlayerState::MergeStateData(const Json& others) {
    for (auto& [id, event] : others.items())
        if (const Json* records = RecordsOf(event)) {
            // The own changes are noted first, as Merge relies on it; an event unknown here starts
            // with empty records.
            NoteChanges(eventData[id]);
            eventData[id].Merge(*records);
        } else if (!eventData.contains(id)) {
            // Data already kept for this id stays, as emplace doesn't overwrite.
            unreadable.emplace(id, event);
        }
    OnSaveDataChanged.Raise();
}

void EventsPlayerState::ChangeOnce(const std::string& eventId, const std::string& name,
                                   const std::function<void()>& change) {
    // Books earlier changes on this device, so that only the effect of `change` is left for
    // `name`. If 3 items were collected before and `change` adds 5, the device gets 3 and `name`
    // gets 5.
    NoteChanges(eventData[eventId]);
    change();
    eventData[eventId].NoteChanges(name);
}

void EventsPlayerState::Clear() {
    eventData.clear();
    unreadable.clear();
    OnSaveDataChanged.Raise();
}

void EventsPlayerState::PurgeUnreferencedData(const std::vector<std::string>& listedIds) {
    auto isGone = [&](const auto& event) { return std::ranges::find(listedIds, event.first) == listedIds.end(); };
    // The counts are added, not joined by ||, which would skip the second map after a hit in the
    // first.
    if (std::erase_if(eventData, isGone) + std::erase_if(unreadable, isGone) > 0) OnSaveDataChanged.Raise();
}
