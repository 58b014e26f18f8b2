/*
 * Has a monitor watch the main thread, and reports a hang to the crash log with the thread's stack
 * and some facts about the session. Each change of a setting ends in StartOrStop, which starts the
 * watch with the present times or stops it. The facts are copied on start and at each update while
 * enabled, because the report is built on the monitor's thread. The mutex guards that copy, the
 * state which both threads share.
 */
#include "ANRSupervisorService.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.ANRSupervisor.ANRSupervisorService");
static constexpr auto hangMessage = "ANRSupervisor::OnANRDetected";

ANRSupervisorService::ANRSupervisorService(HangMonitor& monitor, CrashLoggingService& crashLogging,
                                           std::function<ANRAppStats()> readAppStats, int timeoutCheckSeconds,
                                           int checkIntervalSeconds)
    : monitor(monitor),
      crashLogging(crashLogging),
      readAppStats(std::move(readAppStats)),
      timeoutCheckSeconds(timeoutCheckSeconds),
      checkIntervalSeconds(checkIntervalSeconds) {}

void ANRSupervisorService::OnRemoteSettingsUpdated(const ANRSupervisorOTASettings& settings) {
    enabledByOTA = settings.isEnabled;
    StartOrStop();
}

void ANRSupervisorService::SetUserEnabled(bool isEnabled) {
    userEnabled = isEnabled;
    StartOrStop();
}

void ANRSupervisorService::SetTime(int& time, int seconds) {
    // A time given while the service is disabled, or one that is not positive, is dropped and not
    // kept for later.
    if (!IsEnabled() || seconds <= 0) return;
    time = seconds;
    StartOrStop();
}

void ANRSupervisorService::StartOrStop() {
    if (!IsEnabled()) return monitor.Stop(this);
    // Before the start, so that a hang ahead of the first update has its facts too. The callback
    // holds this, so the service must outlive the watch.
    RecordAppStats();
    monitor.Start(this, {.timeout = timeoutCheckSeconds * 1s, .interval = checkIntervalSeconds * 1s, .onHang = [this] {
                             OnANRDetected();
                         }});
}

void ANRSupervisorService::HandleUpdate(float) {
    if (!IsEnabled()) return;
    RecordAppStats();
    // The mark is cleared before the stall, so one request blocks the thread once.
    if (std::exchange(isSleepPending, false)) PerformANR();
}

void ANRSupervisorService::PerformANR() {
    // One second longer than a whole interval and the timeout together: with 2 and 5 seconds it
    // blocks for 8.
    if (IsEnabled()) monitor.Stall(checkIntervalSeconds * 1s + timeoutCheckSeconds * 1s + 1s);
}

void ANRSupervisorService::RecordAppStats() {
    // Read before the lock is taken: if the main thread hung in here while holding it, the
    // monitor's thread would wait for the same lock and never report.
    ANRAppStats stats = readAppStats();
    std::lock_guard lock(appStatsMutex);
    appStats = std::move(stats);
}

// ---- On the monitor's thread ----

void ANRSupervisorService::OnANRDetected() {
    ErrorReportAttachments attachments = {
        BuildAppStatsAttachment(), ErrorReportAttachment::AttachmentWithText(
                                       "The main thread does not respond.  Its stack:\n" + monitor.MainThreadStack(),
                                       "ANRSupervisorPluginReport")};
    crashLogging.TrackError(hangMessage, {}, attachments);
    // After the report, since the blocked thread may hold the log's lock.
    debug.Verbose("{}{} - {} - ", hangMessage, attachments[0].Content, attachments[1].Content);
}

ErrorReportAttachment ANRSupervisorService::BuildAppStatsAttachment() {
    std::lock_guard lock(appStatsMutex);
    Json json = Json::object();
    json["gameManagerService.Id"] = appStats.playerId;
    // The time of the last copy, so the length of the hang itself is not in it.
    json["Length_of_Current_Session"] = appStats.realtimeSinceStartup;
    json["Current_Scene"] = appStats.currentSceneName;
    return ErrorReportAttachment::AttachmentWithText(PrintJson(json), "AppStats");
}
