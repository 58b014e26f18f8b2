/*
 * Tells the time as a stored moment plus the device's uptime since then, so that changing the
 * device's clock doesn't move it. The constructor keeps the stored moment if the device hasn't
 * restarted, and otherwise starts again from the device's clock. CheckNetworkTimeAsync then asks
 * the server, and GoByServer replaces the moment and works out how wrong the clock was. Large
 * errors pile up in the store until TakeCorrection hands them over. The recursive mutex guards the
 * store, as methods that hold it call others that lock it again.
 */
#include "TimeService.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/CommunicationServices/Http/MediaType.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.TimeService.TimeService");
static constexpr auto contentType = "application/vnd.vantrel.time.now-utc.v1+json";

// Rounds down, also below zero: half a second back counts as -1.
static std::int64_t SecondsBetween(DateTime first, DateTime second) {
    return std::chrono::floor<std::chrono::seconds>(second - first).count();
}

TimeService::TimeService(Surroundings given)
    : surroundings(std::move(given)),
      dataStoreManager(surroundings.fileSystem, surroundings.encryptedFileSystem),
      timeDataStore(dataStoreManager.RegisterDeviceStorage<TimeDataStore>()),
      sync(surroundings.connectivityService, [this] { (void)CheckNetworkTimeAsync(); }) {
    timeOffsetHandler.Load(*timeDataStore);
    surroundings.applicationFocusChanged.Add(this, &TimeService::OnApplicationFocusChanged);
    bool isRebooted = HasBeenRebooted();
    debug.Verbose("[TimeService] Cached time type: {0} - Has been rebooted: {1}", timeDataStore->TimeType,
                  TrueOrFalse(isRebooted));
    if (timeDataStore->TimeType != TimeType::None && !isRebooted) return;
    debug.Verbose("[TimeService] Constructed with local time: {0}", DateTime::UtcNow());
    const bool wasRunning = timeDataStore->TimeType != TimeType::None;
    // Must be read before SetSyncTime overwrites the fields it is reckoned from. On a first start
    // there is no earlier clock to compare with, so nothing is noted.
    const DateTime lastKnown = LastKnownTime();
    SetSyncTime(DateTime::UtcNow(), TimeType::Local);
    if (wasRunning) NoteRestart(SecondsBetween(lastKnown, timeDataStore->TimeAtLastSync));
}

// The last sync plus the uptime that had passed when the session end was saved. The difference is
// taken in double because either value can be the lowest 64-bit number, where an integer
// subtraction could overflow. An end before the sync counts as 0 seconds.
DateTime TimeService::LastKnownTime() const {
    constexpr double longest = 1e9;  // of a session; more stands in a damaged file
    const double seconds = double(timeDataStore->UptimeAtSessionEnd) - double(timeDataStore->UptimeAtLastSync);
    return timeDataStore->TimeAtLastSync + std::chrono::seconds(std::int64_t(std::clamp(seconds, 0.0, longest)));
}

// A different boot id is enough. Without a stored id only the uptime can tell: 50 seconds now
// against 900 at the session's end means a restart, but a device that has already been on for
// longer than 900 goes unnoticed.
bool TimeService::HasBeenRebooted() const {
    std::string bootId = surroundings.deviceUptimeProvider->GetBootId();
    bool isOtherBoot = !timeDataStore->BootId.empty() && timeDataStore->BootId != bootId;
    return isOtherBoot || surroundings.deviceUptimeProvider->GetUptimeInSeconds() < timeDataStore->UptimeAtSessionEnd;
}

// ---- Telling the time ----

std::int64_t TimeService::CurrentUptime() const {
    return surroundings.deviceUptimeProvider->GetUptimeInSeconds() + timeOffsetHandler.Offsets();
}

DateTime TimeService::UtcNow() { return UtcNowWithoutOffsets() + std::chrono::seconds(timeOffsetHandler.Offsets()); }

// Synchronised at 12:00:00 with an uptime of 500, the clock says 12:01:00 at 560.
DateTime TimeService::UtcNowWithoutOffsets() {
    std::lock_guard lock(mutex);
    std::chrono::seconds interval(surroundings.deviceUptimeProvider->GetUptimeInSeconds()
                                  - timeDataStore->UptimeAtLastSync);
    // The upper bound keeps the seconds within what Duration can hold, or the addition below could
    // overflow.
    if (interval >= 0s && interval <= std::chrono::floor<std::chrono::seconds>(Duration::max()))
        return timeDataStore->TimeAtLastSync + interval;
    debug.Warn(
        "[TimeService - CalculateUptimeInterval] The current uptime is smaller than the uptime at the last sync. "
        "This should have been handled on initialising the service. Synchronising using DateTime.UtcNow");
    SetSyncTime(DateTime::UtcNow(), TimeType::Local);
    return timeDataStore->TimeAtLastSync;
}

// Moment, uptime and boot id belong together and are replaced under one lock. The session's end is
// set as well, so that the restart check has a mark from this boot even if SaveSessionEnd is never
// reached.
void TimeService::SetSyncTime(DateTime time, TimeType type) {
    std::lock_guard lock(mutex);
    timeDataStore->TimeType = type;
    timeDataStore->TimeAtLastSync = time;
    timeDataStore->UptimeAtLastSync = timeDataStore->UptimeAtSessionEnd =
        surroundings.deviceUptimeProvider->GetUptimeInSeconds();
    timeDataStore->BootId = surroundings.deviceUptimeProvider->GetBootId();
    dataStoreManager.Commit(timeDataStore);
}

// The old time has to be read before the new one is set; the testers' offsets are in both and
// cancel out. WentBack tells which clock was wrong. If a restart put it back by 3600 and the
// server now moves it forward by 3600, the sum is 0: the earlier clock was right. If the server
// agrees with the clock after the restart, -3600 remains as the error of the earlier one.
void TimeService::GoByServer(DateTime serverTime) {
    const DateTime before = UtcNow();
    const std::int64_t wentBack = std::exchange(timeDataStore->WentBack, 0);
    SetSyncTime(serverTime, TimeType::Remote);
    NoteCorrection(SecondsBetween(before, UtcNow()) + wentBack);
}

// A clock that goes back while the device restarts was wrong before, or is now: the server will tell.  One that goes
// forward may just have run on.
void TimeService::NoteRestart(std::int64_t seconds) {
    std::lock_guard lock(mutex);
    // Steps forward can only make up for earlier steps back: -100 and then +40 leaves -60, while
    // -100 and then +500 leaves 0.
    timeDataStore->WentBack = std::min<std::int64_t>(timeDataStore->WentBack + seconds, 0);
    dataStoreManager.Commit(timeDataStore);
}

// Errors of up to 300 seconds either way are dropped. Larger ones add up until they are taken: 400
// and then -1000 leaves -600.
void TimeService::NoteCorrection(std::int64_t seconds) {
    static constexpr std::int64_t ordinaryError = 300;
    if (std::abs(seconds) <= ordinaryError) return;
    {
        std::lock_guard lock(mutex);
        timeDataStore->Correction += seconds;
        dataStoreManager.Commit(timeDataStore);
    }
    // Raised after the lock is released, so that other threads can read the clock while the
    // handlers run.
    OnCorrected.RaiseGuarded("a correction of the clock");
}

// Hands out each correction once. The zero must be on the disk before the caller may act; if
// writing fails, the caller gets 0 and the amount stays for a later call.
std::int64_t TimeService::TakeCorrection() {
    std::lock_guard lock(mutex);
    const std::int64_t seconds = std::exchange(timeDataStore->Correction, 0);
    if (seconds == 0 || dataStoreManager.CommitToDisk<TimeDataStore>()) return seconds;
    timeDataStore->Correction = seconds;  // its effect waits for the disk, or it would come twice
    return 0;
}

// ---- Asking the server ----

Task<> TimeService::CompleteInitialisation() {
    (void)co_await EndsWithin(CheckNetworkTimeAsync(), 5);  // the start waits for it
    // Registered only after the first check has ended or used up its 5 seconds, so a focus
    // regained before that doesn't ask the server.
    surroundings.applicationFocusChanged.Add(this, &TimeService::OnFocusRegained);
    debug.Verbose("[TimeService] Service initialised.");
}

// Lets one request run at a time. A second caller just waits for it and leaves the result to the
// first, so that one answer isn't applied twice.
Task<> TimeService::CheckNetworkTimeAsync() {
    if (!remoteSyncTask.IsEnded()) {
        debug.Warn(
            "[TimeService - CheckNetworkTimeAsync] Another 'GetRemoteTimeAsync' task is already running, waiting "
            "for that task to finish.");
        co_await remoteSyncTask;
        co_return;
    }
    remoteSyncTask = GetRemoteTimeAsync();
    auto time = co_await remoteSyncTask;
    debug.Verbose("[TimeService - CheckNetworkTimeAsync] Request response - Success: {0} - Time: {1}",
                  TrueOrFalse(!!time), time.value_or(DateTime()));
    if (time) GoByServer(*time);
    // The retry hears of failures as well as successes; it calls this method again through the
    // callback given in the constructor.
    sync.EndedWith(time.has_value());
}

namespace {
struct BodyDataModel {
    DateTime time;
    void Describe(Fields& fields) { fields("time", time).Required(); }
};
struct RemoteTimeResponse {
    BodyDataModel data;
    void Describe(Fields& fields) { fields("data", data).Required(); }
};

// A missing type is let through with a warning, since the parser will still judge the body. Only a
// different type is refused.
bool IsContentTypeCorrect(const HttpResponse& response) {
    const std::string type = MediaTypeOf(response);
    if (type.empty())
        debug.Warn(
            "[TimeService - IsContentTypeCorrect] The response had body but did not declare a content type, trying "
            "to convert the response into the Accept type anyway...");
    else if (type != contentType) {
        debug.Error("[TimeService - IsContentTypeCorrect] The response included Content-Type '{0}' which cannot be "
                    "accepted. The expected type is '{1}'",
                    type, contentType);
        return false;
    }
    return true;
}

std::optional<DateTime> GetResponseTimeData(const std::string& body) {
    // Names the stage for the log, so it must change before Deserialize can throw.
    const char* step = "Deserialisation";
    try {
        const Json json = ParseJson(body);
        if (json.is_null()) throw DataError("there is nothing in it");
        step = "Data validation";
        return Deserialize<RemoteTimeResponse>(json).data.time;
    } catch (const DataError& error) {
        debug.Error("[TimeService - GetResponseTimeData] {0} failed! Malformed data! Error: '{1}' - Data: {2}", step,
                    error.what(), body);
        return std::nullopt;
    }
}
}

// Gives nothing for every failure handled here, be it a lost connection, an exception while
// sending, a bad status, an empty body, a wrong type or malformed data. The caller needs only one
// test.
Task<std::optional<DateTime>> TimeService::GetRemoteTimeAsync() {
    if (!surroundings.connectivityService->ConnectionStatus()) {
        debug.Verbose("[TimeService - GetRemoteTimeAsync] No connectivity, retry later...");
        co_return std::nullopt;
    }
    HttpRequestBuilder request;
    request.WithUrl("https://api." + surroundings.baseDomain + "/time/now/utc").WithTimeoutSeconds(5);
    request.AddHeader("X-Game-Code", surroundings.gameManagerGameCode).AddHeader("Accept", contentType).Get();
    std::optional<HttpResponse> response;
    try {
        response = co_await surroundings.requestProvider->SendRequest(request.Build());
    } catch (const std::exception& error) {
        debug.Error("[TimeService - GetRemoteTimeAsync] Request failed because of exception: {0}", error.what());
    }
    // Comes before the checks below, so that the connectivity service learns of failed requests
    // too; null means that sending threw.
    surroundings.connectivityService->ProcessResponse(request, response ? &*response : nullptr, 0);
    if (!response) co_return std::nullopt;
    if (!response->Success() || response->Body.empty()) {
        debug.Warn("[TimeService - GetRemoteTimeAsync] Request failed with error: {0} - response message: {1}",
                   response->ResultCode, response->Body);
        co_return std::nullopt;
    }
    if (!IsContentTypeCorrect(*response)) {
        debug.Warn("[TimeService - GetRemoteTimeAsync] The response content type cannot be accepted");
        co_return std::nullopt;
    }
    co_return GetResponseTimeData(response->Body);
}

// Once the server's time is in use, a regained focus asks no more, as the uptime carries it on.
void TimeService::OnFocusRegained(bool hasFocus) {
    if (hasFocus && timeDataStore->TimeType != TimeType::Remote) (void)CheckNetworkTimeAsync();
}

// A system may end an app in the background without further notice, so the state is saved on the
// way there.
void TimeService::OnApplicationFocusChanged(bool hasFocus) {
    if (hasFocus) return;
    debug.Verbose(
        "[TimeService - OnApplicationFocusChanged] Putting the application in background, saving TimeDataStore");
    SaveSessionEnd();
}

void TimeService::SaveSessionEnd() {
    std::lock_guard lock(mutex);
    timeOffsetHandler.Save(*timeDataStore);
    // The plain uptime, without offsets, because HasBeenRebooted compares it with the device's
    // own.
    timeDataStore->UptimeAtSessionEnd = surroundings.deviceUptimeProvider->GetUptimeInSeconds();
    dataStoreManager.Commit(timeDataStore);
}
