#pragma once
#include "ContentCatalog.h"
#include "packages/ConnectivityService/Retry.h"
#include "packages/RemoteSettingsService/IRemoteContentProvider.h"
#include "packages/TimeService/ITimeProvider.h"

class GameManagerService;

// The published catalogue, as it is stored on the device.
struct ContentDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Core.ContentEngineService.ContentDataStore";
    ::ContentCatalogModel ContentCatalogModel;
    void Describe(Fields& fields) override { fields("ContentCatalogModel", ContentCatalogModel); }
};

// Keeps the player's content catalogue: the events and configurations that the server offers him.  What was fetched
// waits until somebody calls UpdateData, which publishes it to all readers at once.  A server that is gone or wrong
// leaves the last good catalogue in force, also at the next start.
class ContentEngineService : public IRemoteContentProvider {
public:
    struct Surroundings {
        Ref<ConnectivityService> connectivityService;
        Ref<ITimeProvider> timeService;
        Ref<GameManagerService> gameManagerService;
        UnencryptedFileSystem fileSystem;
        EncryptedFileSystem encryptedFileSystem;
        Event<bool>& applicationFocusChanged;
        std::string mockDataFile = "";  // of a tester's own catalogue, which counts in place of the server's
    };
    explicit ContentEngineService(Surroundings surroundings);

    Task<> CompleteInitialisation();  // the first fetch; from then on a regained focus or network brings another
    Task<> SwitchUser();              // forgets the former player's catalogue, and fetches
    void RequestRemoteContentData();  // fetches, unless the last time was less than the cooldown ago
    Task<bool> FetchNow();            // whatever the cooldown; false: something of the catalogue has not come
    void EnableAutomaticRefresh() { refreshEnabled = true; }
    void DisableAutomaticRefresh();  // also drops a fetch that is under way

    void UpdateData() override;
    Event<const ContentCatalogModel&> OnDataUpdated;

    const ContentCatalogModel& ContentData() const { return contentDataStore->ContentCatalogModel; }
    const ContentCatalogModel& WaitingData() const { return stagingContentData; }  // not remote: nothing waits
    bool IsRequestingContent() const { return !pendingFetch.IsEnded(); }
    int ActiveRequestsCount() const { return requestsAtOnce - turns->FreeSlots(); }

    bool IsRemote() const override { return ContentData().IsRemote(); }
    std::vector<SettingsBlock>
    BuildSettingsList(const RemoteSettings::GameSettingsDataModelProvider& store) const override;

    void DeleteStoredData();  // for testers: the next start has no catalogue until one was fetched

    std::string eventsAcceptHeader;  // the media types of the events that the game knows, joined by commas
    unsigned RefreshCooldownSeconds = 300;

private:
    void OnRegained(bool isRegained);  // the focus, or the network
    Task<> Fetch();
    void FetchUnlessUnderWay();
    std::optional<ContentCatalogModel> LoadMockData() const;
    void Publish(ContentCatalogModel catalog);

    Surroundings surroundings;
    DataStoreManager dataStoreManager;
    Ref<ContentDataStore> contentDataStore;
    ContentCatalogModel stagingContentData;
    Task<> pendingFetch;
    static constexpr int requestsAtOnce = 4;
    Turns turns = std::make_shared<Semaphore>(requestsAtOnce);  // of the latest fetch
    int generation = 0;                                         // a fetch of an earlier one is dropped when it ends
    DateTime lastRefreshDateTime;
    Retry fetchOfTheRest;
    bool hasFetchedAll = false;
    bool refreshEnabled = true, isInitialised = false;
};
