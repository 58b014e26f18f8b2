#pragma once
#include "NetworkReachability.h"
#include "packages/Datastores/DataStoreManager.h"
#include "packages/services/ServiceManager.h"

class HttpRequestBuilder;
struct HttpResponse;

ENUM(ConnectivityOverrideStates, NoOverride, OverrideToConnected, OverrideToUnconnected);

// What a tester chose for the next session.
struct ConnectivityServiceDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Core.ConnectivityService.ConnectivityServiceDataStore";
    static constexpr bool isEncrypted = false;
    ConnectivityOverrideStates OverrideState = ConnectivityOverrideStates::NoOverride;
    void Describe(Fields& fields) override { fields("OverrideState", OverrideState); }
};

// The last successful exchanges.
struct QoS {
    static constexpr std::size_t rollingSampleCount = 10;
    std::vector<std::int64_t> timerMillisecondsValues;
    std::vector<int> retryCounts;
    std::optional<std::int64_t> averageTimerMilliseconds;

    void AddReading(std::int64_t milliseconds, int retryCount, std::int64_t limit);
};

// May the game try to reach its servers now?  It sends nothing itself: senders report how their exchanges ended.  After
// a failure the answer is no for a while; then the next real request is the probe.
class ConnectivityService : public IService {
public:
    explicit ConnectivityService(std::function<NetworkReachability()> networkType = &SystemReachability);
    // Begins with the override that the last session left for this one, and for no other.
    ConnectivityService(UnencryptedFileSystem fileSystem, EncryptedFileSystem encryptedFileSystem,
                        std::function<NetworkReachability()> networkType = &SystemReachability);

    bool ConnectionStatus() const;
    bool HasNetwork() const;  // whatever became of the last exchange
    // For what the player has asked for: after a failure it waits until a request may be sent again.  Without a network
    // it ends at once.
    Routine UntilMayAsk() const;
    // Counts the moments at which what failed before may work: the device has a network again, or a request was
    // answered after one that was not.
    int Recoveries() const { return recoveries; }
    void ProcessResponse(const HttpRequestBuilder& request, const HttpResponse* response, int retryCount);
    void HandleUpdate(float elapsedSeconds) override;

    bool LastResponseResult() const { return !failureExpiry; }  // whether the last exchange was answered
    void SetOverrideNextSession(ConnectivityOverrideStates state);

    int ErrorShelfLifeInMilliseconds() const { return errorShelfLifeInMilliseconds; }
    void SetErrorShelfLifeInMilliseconds(int value) { errorShelfLifeInMilliseconds = std::max(value, 1); }

    const std::function<NetworkReachability()> NetworkType;
    ConnectivityOverrideStates ConnectivityOverrideState = ConnectivityOverrideStates::NoOverride;
    Event<bool> OnConnectionStatusChanged;
    QoS connectivityQoS;

private:
    int errorShelfLifeInMilliseconds = 5000;
    std::optional<double> failureExpiry;  // of the last exchange, in real seconds of the game; none after a success
    bool currentlyReachable = true, hasNetwork = true;
    int recoveries = 0;
    std::optional<DataStoreManager> dataStoreManager;
};
