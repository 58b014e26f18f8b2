#pragma once
#include "HangMonitor.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"
#include "packages/crashlogging/CrashLoggingService.h"

struct ANRSupervisorOTASettings : GameSettingsDataModel {
    static constexpr auto key = "kvx.anrsupervisor-settings-model.v1";
    bool isEnabled = false;

    void Describe(Fields& fields) override { fields("isEnabled", isEnabled); }
};

struct ANRAppStats {
    std::string playerId;
    float realtimeSinceStartup = 0;
    std::string currentSceneName;
};

// Reports a blocked main thread (ANR: application not responding) to the crash logging service while the hang still
// lasts, with that thread's stack and the statistics of the last frame.  It is off until its settings enable it.
class ANRSupervisorService : public IService {
public:
    ANRSupervisorService(HangMonitor& monitor, CrashLoggingService& crashLogging,
                         std::function<ANRAppStats()> readAppStats, int timeoutCheckSeconds, int checkIntervalSeconds);
    ~ANRSupervisorService() override { monitor.Stop(this); }

    void OnRemoteSettingsUpdated(const ANRSupervisorOTASettings& settings);
    void SetUserEnabled(bool isEnabled);
    bool IsEnabled() const { return userEnabled && enabledByOTA && EnabledOnPlatform(); }
    bool EnabledByOTA() const { return enabledByOTA; }
    bool EnabledOnPlatform() const { return true; }

    int TimeoutCheckSeconds() const { return timeoutCheckSeconds; }
    int CheckIntervalSeconds() const { return checkIntervalSeconds; }
    // These two ignore a time below one second, and any while the supervisor is disabled.
    void SetTimeCheckSeconds(int seconds) { SetTime(timeoutCheckSeconds, seconds); }
    void SetCheckIntervalSeconds(int seconds) { SetTime(checkIntervalSeconds, seconds); }

    // For testers: a hang that is long enough to be reported, now or in the next frame.
    void PerformANR();
    void ForceDeadlockANROnUpdate() { isSleepPending = IsEnabled(); }

    void HandleUpdate(float elapsedSeconds) override;

private:
    void SetTime(int& time, int seconds);
    void StartOrStop();
    void RecordAppStats();
    void OnANRDetected();
    ErrorReportAttachment BuildAppStatsAttachment();

    HangMonitor& monitor;
    CrashLoggingService& crashLogging;
    const std::function<ANRAppStats()> readAppStats;
    int timeoutCheckSeconds, checkIntervalSeconds;
    bool userEnabled = true, enabledByOTA = false, isSleepPending = false;

    std::mutex appStatsMutex;
    ANRAppStats appStats;
};
