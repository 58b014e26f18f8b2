/*
 * Keeps a list of live events in step with the content catalogue. A refresh updates the catalogue,
 * drops events that it no longer lists, updates or creates those whose type is registered and
 * whose files are installed, purges saved records and then advances what is left. Types have to be
 * registered before that, since entries of an unknown type are passed over. During a refresh or an
 * update each event is handled under a guard, so an exception costs that event and not the others.
 * The lookups walk the same list and hand out references that don't own the events.
 */
#include "EventService.h"

#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/DLCService/DLCService.h"
#include "packages/gamemanager/GameManagerService.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.EventService");

EventService::EventService(Surroundings given) : surroundings(given) {
    PlayerState.deviceId = [game = surroundings.gameManagerService] { return game->PlayerStateService.FolderId(); };
    PlayerState.now = [this] { return Now(); };
    // The purge raises this same event when it removes something; the nested call then finds
    // nothing more to remove, which ends the recursion. The test of the ids keeps one player's
    // catalogue from purging another player's records.
    PlayerState.OnSaveDataChanged.Add(this, [this] {  // a merge may bring back events that are over
        if (contentUserId == surroundings.gameManagerService->Id()) PurgeSavedData();
    });
    surroundings.gameManagerService->PlayerStateService.RegisterDataProvider(&PlayerState);
    surroundings.dlcService->OnEventManifestUpdated.Add(this, &EventService::RequestDownloads);
    // The DLC service holds this callback and may call it when this object is gone, so the
    // reference is tested first; no file counts as in use then.
    surroundings.dlcService->isInUse = [self = Ref(this)](const std::string& file) {
        return self && std::ranges::any_of(self->events, [&](const auto& event) { return event->UsesFile(file); });
    };
}

void EventService::Register(std::vector<LiveEventType> given) {
    types = std::move(given);
    std::vector<std::string> accepted;
    for (const LiveEventType& type : types) accepted.push_back(type.MediaType());
    surroundings.contentEngineService->eventsAcceptHeader = fmt::format("{}", fmt::join(accepted, ","));
}

// Calls a piece of one event.  What it throws is logged with the event's id.
static bool GuardEvent(const std::string& id, auto&& call) {
    // False tells the caller that the event is broken, and it is dropped then. Only what derives
    // from std::exception is caught.
    try {
        call();
        return true;
    } catch (const std::exception& error) { debug.Error("[EventService] The event '{}' failed: {}", id, error.what()); }
    return false;
}

// ---- The catalogue ----

const EventModel* EventService::Listed(const std::string& eventId) const {
    // The result points into the catalogue itself, so don't keep it over an update of the
    // catalogue.
    auto& catalogue = surroundings.contentEngineService->ContentData().EventCatalog.Catalog;
    auto found = catalogue.find(eventId);
    return found == catalogue.end() ? nullptr : &found->second;
}

bool EventService::RefreshEventsFromContentEngine() {
    surroundings.contentEngineService->UpdateData();
    const ContentCatalogModel& catalogue = surroundings.contentEngineService->ContentData();
    // The exchange returns the previous id: going from player "a" to "b" clears the list, from "a"
    // to "a" keeps it. This comes before the check below, so another player's events go even when
    // the new catalogue isn't remote.
    if (std::exchange(contentUserId, catalogue.UserId) != catalogue.UserId) events.clear();
    if (!catalogue.IsRemote()) return false;
    RequestDownloads();
    RefreshEvents();
    PurgeSavedData();
    UpdateEvents();
    return true;
}

void EventService::RefreshEvents() {
    // The loop walks a copy of the list because Drop erases from the list itself. The id is copied
    // as well, so that Drop never compares with a text that went with its event.
    for (const Ref<LiveEvent>& event : GetAllEvents())
        if (!Listed(event->Id())) Drop(std::string(event->Id()));
    for (auto& [id, entry] : surroundings.contentEngineService->ContentData().EventCatalog.Catalog) {
        const bool isKnown = std::ranges::find(types, entry.ContentType, &LiveEventType::MediaType) != types.end();
        // Only a new event waits for its files; one that is already there is updated regardless.
        // After a failure the event is gone, so the next refresh builds it from scratch.
        if (isKnown && (GetEventById(id) || AllAssetsInstalledForEvent(id)))
            if (!GuardEvent(id, [&] { TakeUp(entry); })) Drop(id);
    }
}

void EventService::TakeUp(const EventModel& entry) {
    // Looked up again although RefreshEvents has checked it, because TakeUp can also be called by
    // itself.
    auto type = std::ranges::find(types, entry.ContentType, &LiveEventType::MediaType);
    if (type == types.end()) throw DataError("there are no events of the type " + entry.ContentType);
    if (Ref<LiveEvent> event = GetEventById(entry.ContentId)) return event->UpdateData(*type, entry);
    std::unique_ptr<LiveEvent> event = type->create(*this);
    event->UpdateData(*type, entry);
    event->Initialise();
    // Added last: when UpdateData or Initialise throws, the half-made event is destroyed and never
    // enters the list. Until here GetEventById doesn't find it either.
    events.push_back(std::move(event));
}

void EventService::Drop(const std::string& eventId) {
    std::erase_if(events, [&](const auto& event) { return event->Id() == eventId; });
}

// The server's index, not the catalogue, tells which events are over: the content of one may just have failed to come.
void EventService::PurgeSavedData() {
    const ContentCatalogModel& catalogue = surroundings.contentEngineService->ContentData();
    if (catalogue.IsFetchedInThisRun && surroundings.gameManagerService->PlayerStateService.Initialised())
        PlayerState.PurgeUnreferencedData(catalogue.EventCatalog.ListedIds);
}

// ---- Advancing ----

void EventService::UpdateEvents() {
    for (const Ref<LiveEvent>& event : GetAllEvents()) {
        // An earlier event's update may have removed this one since the list was copied.
        if (!event) continue;
        // A copy, as the id is still needed for the log and for Drop after the event has run.
        const std::string id = event->Id();
        const bool isSound = GuardEvent(id, [&] {
            event->Update();
            if (event->ShouldTerminate()) (void)event->TerminateEvent();
        });
        if (!isSound) Drop(id);
    }
}

Ref<GmContentEngineService> EventService::Server() const {
    return &surroundings.gameManagerService->ContentEngineService;
}

// Not the opposite of HasServer: the two ask the game manager different questions, so neither can
// be replaced by negating the other.
bool EventService::IsOffline() const { return !surroundings.gameManagerService->AuthenticatedAndOnline(); }
bool EventService::HasServer() const { return surroundings.gameManagerService->AuthenticatedAndReachable(); }

void EventService::CollectItemById(const std::string& itemId, unsigned amount) {
    for (const Ref<LiveEvent>& event : GetEventsInStateCategory(EventStateCategory::Active))
        event->CollectItemById(itemId, amount);
}

// ---- Finding events ----

std::vector<Ref<LiveEvent>> EventService::GetAllEvents() const {
    std::vector<Ref<LiveEvent>> all;
    for (const auto& event : events) all.push_back(event.get());
    return all;
}

std::vector<Ref<LiveEvent>> EventService::GetEventsInStateCategory(EventStateCategory category) const {
    std::vector<Ref<LiveEvent>> found;
    for (const auto& event : events)
        if (event->Category() == category) found.push_back(event.get());
    return found;
}

Ref<LiveEvent> EventService::GetEventById(const std::string& id) const {
    for (const auto& event : events)
        if (event->Id() == id) return event.get();
    return {};
}

// ---- Files ----

static bool IsRunning(const EventModel& entry, const DateTime& now) {
    // The start belongs to the time and the end doesn't: an event from 10:00 to 12:00 runs at
    // 10:00 but no longer at 12:00. A date that can't be read counts as not running, so one bad
    // entry doesn't stop the requests for the others.
    try {
        return DateTime::FromText(entry.StartAt) <= now && now < DateTime::FromText(entry.EndAt);
    } catch (const DataError&) { return false; }
}

// A manifest that is loaded anew may list files that nobody has asked for yet.  Those of events that run come first.
void EventService::RequestDownloads() {
    DLCService& files = *surroundings.dlcService;
    for (auto& [id, entry] : surroundings.contentEngineService->ContentData().EventCatalog.Catalog) {
        // Priorities are only raised here: a file at 0.2 goes to 0.5, while one at 1 stays there
        // even if an entry that isn't running shares it.
        const float priority = IsRunning(entry, Now()) ? 1 : 0.5f;
        for (const AssetsModel& asset : entry.Assets)
            if (files.DLCFileExists(asset.href))
                files.SetDLCFileDownloadPriority(asset.href,
                                                 std::max(priority, files.GetDLCFileDownloadPriority(asset.href)));
    }
}

std::vector<std::string> EventService::ListedEventIds() const {
    std::vector<std::string> ids;
    // These are the entries whose content is there, not the ListedIds by which saved data is
    // purged.
    for (auto& [id, entry] : surroundings.contentEngineService->ContentData().EventCatalog.Catalog) ids.push_back(id);
    return ids;
}

bool EventService::AllAssetsInstalledForEvent(const std::string& eventId) const {
    const EventModel* entry = Listed(eventId);
    return entry && AreInstalled(entry->Assets);
}

bool EventService::AreInstalled(const std::vector<AssetsModel>& assets) const {
    // An empty list counts as installed, so an event without files can start at once.
    return std::ranges::all_of(assets, [this](const AssetsModel& asset) { return !InstalledPathOf(asset).empty(); });
}

std::string EventService::InstalledPathOf(const AssetsModel& asset) const {
    // A local file goes before a download, and the DLC service isn't asked about it at all.
    if (auto local = localFiles.find(asset.href); local != localFiles.end()) return local->second;
    DLCService& files = *surroundings.dlcService;
    const bool isInstalled =
        files.DLCFileExists(asset.href) && files.GetDLCFileState(asset.href) == DLCFileState::Installed;
    return isInstalled ? files.GetDLCFileInstallationPath(asset.href) : "";
}
