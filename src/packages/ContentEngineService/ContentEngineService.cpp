/*
 * Moves a catalogue through two stages: Fetch puts it into stagingContentData, and UpdateData
 * merges it into the stored one and tells the subscribers. Fetches start from
 * CompleteInitialisation, a regained focus or network, a change of user, FetchNow, or
 * fetchOfTheRest after an incomplete one. pendingFetch holds the one under way, and generation
 * marks the results of an abandoned one as outdated.
 */
#include "ContentEngineService.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.ContentEngineService.ContentEngineService");

// The stored catalogue waits like one that was just fetched, so that its readers hear of it.
ContentEngineService::ContentEngineService(Surroundings given)
    : surroundings(std::move(given)),
      dataStoreManager(surroundings.fileSystem, surroundings.encryptedFileSystem),
      contentDataStore(dataStoreManager.RegisterDeviceStorage<ContentDataStore>()),
      stagingContentData(std::exchange(contentDataStore->ContentCatalogModel, {})),
      fetchOfTheRest(surroundings.connectivityService, [this] { FetchUnlessUnderWay(); },
                     {.firstSeconds = 30, .longestSeconds = 1800}) {
    // A save that a tester has shared comes without its login.
    if (surroundings.gameManagerService->Id().empty()) stagingContentData.UserId.clear();
}

// ---- Fetching ----

Task<> ContentEngineService::CompleteInitialisation() {
    RequestRemoteContentData();
    // A second call fetches again, subject to the cooldown, but must not subscribe twice.
    if (!std::exchange(isInitialised, true)) {
        surroundings.applicationFocusChanged.Add(this, &ContentEngineService::OnRegained);
        surroundings.connectivityService->OnConnectionStatusChanged.Add(this, &ContentEngineService::OnRegained);
    }
    Ref<ContentEngineService> self = this;
    if (IsRequestingContent()) co_await pendingFetch;
    if (!self) co_return;
}

void ContentEngineService::OnRegained(bool isRegained) {
    if (isRegained && refreshEnabled) RequestRemoteContentData();
}

void ContentEngineService::RequestRemoteContentData() {
    const DateTime now = surroundings.timeService->UtcNow();
    const DateTime next = lastRefreshDateTime + std::chrono::seconds(RefreshCooldownSeconds);
    // With 300 seconds and a last refresh at 12:00:00, a request at 12:05:00 is still ignored and
    // one at 12:05:01 goes through. A cooldown of 0 turns the check off.
    if (RefreshCooldownSeconds > 0 && now <= next)
        return debug.Verbose("[ContentEngineService] Ignoring the remote refresh request, refresh cooldown still "
                             "active! Next refresh available at {0}",
                             next);
    // An attempt without a connection does not count: the login that follows must bring the catalogue.
    if (surroundings.gameManagerService->AuthenticatedAndOnline()) lastRefreshDateTime = now;
    if (IsRequestingContent())
        return debug.Verbose("[ContentEngineService] Remote refresh in progress, ignoring the new request...");
    pendingFetch = Fetch();
}

Task<> ContentEngineService::Fetch() {
    const int fetching = generation;
    // A new semaphore for each fetch, so requests left over from an abandoned one take no slots
    // from this one.
    turns = std::make_shared<Semaphore>(requestsAtOnce);
    // Read before the first suspension, since the login may change while the fetch runs.
    const bool isLoggedIn = surroundings.gameManagerService->AuthenticatedAndOnline();
    ContentCatalogModel catalog;
    if (auto mock = LoadMockData())
        catalog = *std::move(mock);
    else
        catalog = co_await FetchContentCatalog(surroundings.gameManagerService, eventsAcceptHeader, turns);
    hasFetchedAll = catalog.IsRemote() && !catalog.OtaCatalog.RequestFailed
                    && std::ranges::none_of(catalog.EventCatalog.Catalog,
                                            [](const auto& entry) { return entry.second.RequestFailed; });
    // If SwitchUser has raised generation from 0 to 1 meanwhile, this fetch still holds 0: its
    // result must neither reach the new player's waiting data nor steer the retry.
    if (fetching != generation) co_return;
    if (isLoggedIn) fetchOfTheRest.EndedWith(hasFetchedAll);  // else the login brings it
    // An incomplete catalogue waits too, as Publish fills its gaps. Without an index, what was
    // waiting before stays.
    if (catalog.IsRemote()) stagingContentData = std::move(catalog);
}

// An empty result means that the server is to be asked. A file that can't be parsed still yields a
// catalogue, so the server is not asked then.
std::optional<ContentCatalogModel> ContentEngineService::LoadMockData() const {
    if (surroundings.mockDataFile.empty()) return std::nullopt;
    auto text = surroundings.fileSystem.LoadFile(surroundings.mockDataFile);
    if (!text) return std::nullopt;
    ContentDataStore mock;
    try {
        Populate(*text, mock);
        mock.ContentCatalogModel.DataSource = DataSource::Remote;
        mock.ContentCatalogModel.IsFetchedInThisRun = true;
        // UpdateData publishes only what belongs to the current player, so the file's own user id
        // is replaced.
        mock.ContentCatalogModel.UserId = surroundings.gameManagerService->Id();
        EventCatalogModel& events = mock.ContentCatalogModel.EventCatalog;
        events.ListedIds.clear();  // else all progress in them would count as that of events which are over
        for (const auto& [id, event] : events.Catalog) events.ListedIds.push_back(id);
    } catch (const DataError& error) { debug.Error("Exception: {0} - Data: {1}", error.what(), MaskSecrets(*text)); }
    return mock.ContentCatalogModel;
}

void ContentEngineService::DisableAutomaticRefresh() {
    // This stops only the refreshes of OnRegained; an explicit request still fetches. The retry is
    // ended below because it would otherwise start a fetch by itself.
    refreshEnabled = false;
    ++generation;
    pendingFetch = {};
    fetchOfTheRest.Succeeded();
}

Task<> ContentEngineService::SwitchUser() {
    debug.Verbose("[ContentEngineService] Switching user...");
    ++generation;
    stagingContentData = {};
    // Cleared and committed before the fetch, so the former player's catalogue is gone even if the
    // fetch fails or the game ends first.
    contentDataStore->ContentCatalogModel = {};
    dataStoreManager.Commit(contentDataStore);
    // Otherwise FetchNow would first wait for the former player's fetch.
    pendingFetch = {};
    co_await FetchNow();
}

void ContentEngineService::FetchUnlessUnderWay() {
    // Called by the retry. A fetch that is already running reports its own end to it, so no second
    // one is needed.
    if (!IsRequestingContent()) (void)FetchNow();
}

// A fetch that is under way may have asked before what the caller wants to see.
Task<bool> ContentEngineService::FetchNow() {
    Ref<ContentEngineService> self = this;
    if (IsRequestingContent()) co_await pendingFetch;
    // The service may have been destroyed during the wait, and its members must not be touched
    // then.
    if (!self) co_return false;
    // Lifts the cooldown, which would otherwise turn the next request away.
    lastRefreshDateTime = {};
    RequestRemoteContentData();
    co_await pendingFetch;
    co_return self&& hasFetchedAll;
}

// ---- Publishing ----

void ContentEngineService::UpdateData() {
    const bool isOfThisPlayer = stagingContentData.UserId == surroundings.gameManagerService->Id();
    if (!stagingContentData.IsRemote() || !isOfThisPlayer) return;
    // Leaves the waiting data empty and so not remote: a second UpdateData without a new fetch
    // does nothing.
    Publish(std::exchange(stagingContentData, {}));
    if (ContentData().IsFetchedInThisRun) dataStoreManager.Commit(contentDataStore);
    debug.Verbose("[ContentEngineService] Content data updated, notifying the subscribers...");
    OnDataUpdated.RaiseGuarded("an update of the content catalogue", ContentData());
}

// What could not be fetched stays as it was, unless that was another player's.
void ContentEngineService::Publish(ContentCatalogModel catalog) {
    ContentCatalogModel& published = contentDataStore->ContentCatalogModel;
    // Done before the merge, so that no gap is filled with another player's events.
    if (published.UserId != catalog.UserId) published = {};
    auto& former = published.EventCatalog.Catalog;
    // decltype(former) is a reference type, so fetched is another name for the new catalogue's own
    // map, and the assignment after the loop changes that catalogue.
    decltype(former) fetched = catalog.EventCatalog.Catalog;
    std::remove_reference_t<decltype(former)> events;
    // If A and B were published, and now A comes while B and the new C fail, the result is the new
    // A and the former B; C is absent. An event that is no longer in the index disappears.
    for (auto& [id, event] : fetched)
        if (!event.RequestFailed)
            events.emplace(id, std::move(event));
        else if (auto before = former.find(id); before != former.end())
            events.emplace(id, std::move(before->second));
    fetched = std::move(events);
    if (catalog.OtaCatalog.RequestFailed) catalog.OtaCatalog = std::move(published.OtaCatalog);
    published = std::move(catalog);
}

std::vector<SettingsBlock>
ContentEngineService::BuildSettingsList(const RemoteSettings::GameSettingsDataModelProvider& store) const {
    std::vector<SettingsBlock> blocks;
    for (const auto& [id, ota] : ContentData().OtaCatalog.Catalog)
        if (ota.Type == OTAContentResponse::otaJsonTypeKey)
            if (auto block = store.ReadRemoteBlock(ota.JsonData.type, ota.JsonData.payload)) blocks.push_back(*block);
    return blocks;
}

void ContentEngineService::DeleteStoredData() {
    // Set aside because the deletion takes the store with it. The running game keeps its catalogue
    // in the newly registered store, which is not committed here.
    ContentCatalogModel published = std::move(contentDataStore->ContentCatalogModel);
    dataStoreManager.Delete<ContentDataStore>();
    contentDataStore = dataStoreManager.RegisterDeviceStorage<ContentDataStore>();
    contentDataStore->ContentCatalogModel = std::move(published);
}
