// Any text as the content of an event, and as what a save holds of events.
#include "packages/EventService/EventComponents.h"
#include "packages/EventService/EventsPlayerState.h"
#include "packages/EventService/InboxModule.h"

#include <cstdlib>

// Sends a JSON array to the reader of event content and an object to the reader of saved events;
// other values are ignored. The saved state is loaded, each event is fetched and given a
// notification that is then consumed, and the state must come out the same after one more loading.
static void ReadContent(const Json& parts) {
    try {
        EventComponents components;
        for (const Json& part : parts) components.Add(part, "view");
        (void)components.Criterion("required-level");
    } catch (const DataError&) {}
}

static void ReadSaved(const Json& section) {
    EventsPlayerState state;
    state.LoadStateData(section);
    // This goes through the input and not the loaded state, so an id that loading did not keep is
    // asked for as well.
    for (auto& [id, event] : section.items()) {
        EventSavedData& saved = state.GetOrCreateEventData(id);
        (void)saved.GetSavedDataOfType<SavedDataRewards>();
        (void)saved.GetSavedDataOfType<SavedDataCollectedItems>();
        // The return type is a reference, so the inbox works on the data itself and not on a copy.
        InboxModule inbox([&]() -> EventSavedData& { return saved; });
        inbox.AddNotification({.Id = "news", .Type = "news", .Amount = {1}, .MergeOnAdd = true});
        inbox.ConsumeAllNotifications();
    }
    const Json written = state.GetStateData();
    EventsPlayerState again;
    again.LoadStateData(written);
    if (again.GetStateData() != written) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    try {
        const Json json = ParseJson(std::string_view(data, size));
        if (json.is_array()) ReadContent(json);
        if (json.is_object()) ReadSaved(json);
    } catch (const DataError&) {}
    return 0;
}
