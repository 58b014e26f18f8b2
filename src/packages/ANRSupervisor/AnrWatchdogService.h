#pragma once
#include "HangMonitor.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"
#include "packages/services/ServiceManager.h"

struct AnrWatchdogSettings : GameSettingsDataModel {
    static constexpr auto key = "qj.anr-watchdog-settings-model.v1";
    bool Enabled = false;

    void Describe(Fields& fields) override { fields("Enabled", Enabled); }
};

// Logs an exception when the main thread has been blocked for five seconds.  It is independent of the supervisor, and
// off until its settings enable it.
class AnrWatchdogService : public IService {
public:
    static constexpr auto hangMessage = "KavonAnrListener: App Not Responding";

    explicit AnrWatchdogService(HangMonitor& monitor) : monitor(monitor) {}
    ~AnrWatchdogService() override { ShutDown(); }

    void OnRemoteSettingsUpdated(const AnrWatchdogSettings& settings) { settings.Enabled ? Initialise() : ShutDown(); }
    void Initialise();
    void ShutDown();
    bool Initialised() const { return initialised; }

private:
    HangMonitor& monitor;
    bool initialised = false;
};
