#pragma once
#include "DeviceUptime.h"
#include "ITimeProvider.h"
#include "TimeOffsetHandler.h"
#include "packages/ConnectivityService/Retry.h"

#include <mutex>

struct HttpResponse;
class IHttpRequestProvider;

// The clock of the game: the server's time when it last answered, and what the device has been on for since then. Until
// a server has answered it goes by the device's own clock.
class TimeService : public IService, public ITimeProvider {
public:
    struct Surroundings {
        Ref<ConnectivityService> connectivityService;
        Ref<IHttpRequestProvider> requestProvider;
        std::string gameManagerGameCode, baseDomain;  // of the game server
        UnencryptedFileSystem fileSystem;
        EncryptedFileSystem encryptedFileSystem;
        Event<bool>& applicationFocusChanged;
        std::shared_ptr<const IDeviceUptimeProvider> deviceUptimeProvider = std::make_shared<DeviceUptimeProvider>();
    };
    explicit TimeService(Surroundings surroundings);
    Task<> CompleteInitialisation();  // asks the server for the first time
    Task<> CheckNetworkTimeAsync();

    DateTime UtcNow() override;  // in whole seconds; from any thread
    DateTime UtcNowWithoutOffsets() override;
    std::int64_t CurrentUptime() const;  // with the testers' offsets
    void SaveSessionEnd();               // with the testers' offsets; a lost focus does it too
    void HandleUpdate(float elapsedSeconds) override { timeOffsetHandler.HandleUpdate(elapsedSeconds); }

    // By how many seconds the server has moved the clock since this was last called, in earlier runs too.  For moments
    // that were reckoned by the clock as it was; an ordinary clock's error is none.
    std::int64_t TakeCorrection();
    Event<> OnCorrected;

    TimeOffsetHandler timeOffsetHandler;
    Ref<TimeDataStore> Store() const { return timeDataStore; }

private:
    bool HasBeenRebooted() const;
    void SetSyncTime(DateTime time, TimeType type);
    void GoByServer(DateTime serverTime);
    void NoteCorrection(std::int64_t seconds);
    void NoteRestart(std::int64_t seconds);
    DateTime LastKnownTime() const;
    Task<std::optional<DateTime>> GetRemoteTimeAsync();
    void OnApplicationFocusChanged(bool hasFocus);
    void OnFocusRegained(bool hasFocus);

    Surroundings surroundings;
    DataStoreManager dataStoreManager;
    Ref<TimeDataStore> timeDataStore;
    std::recursive_mutex mutex;  // of the store
    Task<std::optional<DateTime>> remoteSyncTask;
    Retry sync;
};
