/*
 * Answers whether a request is worth trying now. Senders report their results to ProcessResponse,
 * which sets or clears failureExpiry and, after a success, updates the rolling average.
 * ConnectionStatus joins that deadline with the network state and the override. HandleUpdate
 * compares the answers with those of the last update, counts a returned network as a recovery and
 * raises the event on a change.
 */
#include "ConnectivityService.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/MediaType.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.ConnectivityService.ConnectivityService");

template<class T> static void AddRolling(std::vector<T>& values, T value) {
    if (values.size() >= QoS::rollingSampleCount) values.erase(values.begin());
    values.push_back(value);
}

void QoS::AddReading(std::int64_t milliseconds, int retryCount, std::int64_t limit) {
    AddRolling(timerMillisecondsValues, milliseconds);
    AddRolling(retryCounts, retryCount);
    std::int64_t sum = 0;
    // Cuts each reading to the limit of the current request, while the stored value stays whole:
    // 100, 200 and 90000 with a limit of 10000 give 10300 / 3 = 3433.
    for (std::int64_t value : timerMillisecondsValues) sum += std::min(value, limit);
    averageTimerMilliseconds = sum / (std::int64_t)timerMillisecondsValues.size();
}

ConnectivityService::ConnectivityService(std::function<NetworkReachability()> networkType)
    : NetworkType(std::move(networkType)) {}

ConnectivityService::ConnectivityService(UnencryptedFileSystem fileSystem, EncryptedFileSystem encryptedFileSystem,
                                         std::function<NetworkReachability()> networkType)
    : NetworkType(std::move(networkType)) {
    dataStoreManager.emplace(std::move(fileSystem), std::move(encryptedFileSystem));
    // Copied before the reset below, which writes NoOverride back so that the choice holds for one
    // session.
    ConnectivityOverrideState = dataStoreManager->RegisterDeviceStorage<ConnectivityServiceDataStore>()->OverrideState;
    SetOverrideNextSession(ConnectivityOverrideStates::NoOverride);
}

void ConnectivityService::SetOverrideNextSession(ConnectivityOverrideStates state) {
    if (!dataStoreManager) return;
    auto store = dataStoreManager->Get<ConnectivityServiceDataStore>();
    if (std::exchange(store->OverrideState, state) != state) dataStoreManager->Commit(store);
}

bool ConnectivityService::HasNetwork() const {
    if (ConnectivityOverrideState != ConnectivityOverrideStates::NoOverride)
        return ConnectivityOverrideState == ConnectivityOverrideStates::OverrideToConnected;
    return NetworkType() != NetworkReachability::NotReachable;
}

bool ConnectivityService::ConnectionStatus() const {
    if (ConnectivityOverrideState == ConnectivityOverrideStates::OverrideToConnected) return true;
    // After a failure at 100.0 with a shelf life of 5000 ms the answer is no up to and including
    // 105.0. The passing of the deadline does not clear failureExpiry; only a good response does.
    return HasNetwork() && (!failureExpiry || MainLoop::Current().realTime > *failureExpiry);
}

// Each of the requests that were sent before may fail meanwhile, one after the other.
Routine ConnectivityService::UntilMayAsk() const {
    // New failures keep moving the deadline, so this limits the whole wait. The routine may
    // therefore end while the answer is still no.
    constexpr double longestWait = 20;
    const double end = MainLoop::Current().realTime + longestWait;
    while (HasNetwork() && !ConnectionStatus() && MainLoop::Current().realTime <= end) co_await NextFrame();
}

void ConnectivityService::ProcessResponse(const HttpRequestBuilder& request, const HttpResponse* response,
                                          int retryCount) {
    // Some networks, and servers in maintenance, answer everything with a web page.
    if (response && response->NetworkSuccess && MediaTypeOf(*response) != "text/html") {
        // Counts only a success that ends a failure, not each one in a row.
        if (std::exchange(failureExpiry, std::nullopt)) ++recoveries;
        connectivityQoS.AddReading(response->RoundTripTimeMilliseconds, retryCount,
                                   request.TemplateTimeoutSeconds() * 1000LL);
        debug.Verbose("[ConnectivityService - ProcessResponse] connected");
    } else {
        failureExpiry = MainLoop::Current().realTime + errorShelfLifeInMilliseconds / 1000.0;
        debug.Verbose("[ConnectivityService - ProcessResponse] not connected");
    }
}

void ConnectivityService::HandleUpdate(float) {
    // Both flags begin as true: a start without a network raises the event with false at the first
    // update, and a start with one counts no recovery.
    const bool hadNetwork = std::exchange(hasNetwork, HasNetwork());
    if (hasNetwork && !hadNetwork) ++recoveries;
    const bool wasReachable = std::exchange(currentlyReachable, ConnectionStatus());
    if (currentlyReachable == wasReachable) return;
    debug.Verbose(
        "[ConnectivityService - HandleUpdate] Connection status changed to {}! Invoking registered callbacks...",
        TrueOrFalse(currentlyReachable));
    OnConnectionStatusChanged.Raise(currentlyReachable);
}
