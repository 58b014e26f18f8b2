// Crash reports, the two hang checks and the traffic monitor.
#include "base/SteadyTime.h"
#include "game/debug/crashes/CrashLoggingServiceIntegrator.h"
#include "game/debug/crashes/SceneBreadcrumbs.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/level/LevelServices.h"
#include "game/startup/routine/Startup.h"
#include "packages/ANRSupervisor/ANRSupervisorService.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"
#include "packages/TrafficMonitor/TrafficMonitorService.h"
#include "packages/gamemanager/GameManagerService.h"

// ---- Crash reports ----

STARTUP_STEP(PreCreateCrashLoggingService) {
    const GameSetup& setup = startup.setup;
    // Reports go beside the player's files unless the setup names another folder. The id is the
    // one stored on the device, so this step can run before the game server's client exists.
    auto& integrator = startup.MakeService<CrashLoggingServiceIntegrator>(
        setup.reportsBeside.empty() ? setup.player : setup.reportsBeside, Build::Data(), *startup.console,
        LocalSaveData::CachedGmId.Get());
    // The service inside the integrator is added under its own type too, so that others can find
    // it without knowing the integrator.
    ServiceManager::Add(integrator.Service());
}

STARTUP_STEP(IntegrateCrashLoggingService) {
    auto& integrator = startup.Get<CrashLoggingServiceIntegrator>();
    startup.Get<RemoteSettingsService>().Follow<CrashLoggingSettingsModel>(integrator);
    integrator.Integrate(ServiceManager::Get<GameManagerService>(), startup.Get<EncryptedFileSystem>());
    // The breadcrumbs are handed to the crash service. The transition service is dereferenced
    // here, so the step that sets it has to come first.
    startup.Make<SceneBreadcrumbs>(*Project().TransitionService, CurrentScene(), MainMenu(),
                                   LevelServices::Current().matchGame, integrator.Service());
}

// Counterpart of AttachSaveGameToCrashReports: both write the same flag, and the one that ran last
// decides.
STARTUP_STEP(StopAttachingSaveGameToCrashReports) {
    startup.Get<CrashLoggingServiceIntegrator>().ForceSendSaveGameInAttachment = false;
}

STARTUP_STEP(AttachSaveGameToCrashReports) {
    startup.Get<CrashLoggingServiceIntegrator>().ForceSendSaveGameInAttachment = true;
}

// ---- Hangs ----

// The heartbeat comes from the frames and not from the pump, which is off during a part of the start-up.  Without a
// window, frames are stepped at any pace.
static HangMonitor& MakeHangMonitor(Startup& startup) {
    using enum HangMonitor::Ticking;
    // The start-up keeps the monitor, and AnrWatchdogIntegrator fetches this same one by its type.
    auto* monitor = &startup.Make<HangMonitor>(Engine::Current().hasWindow ? Automatic : Manual);
    AppLifecycle& application = AppLifecycle::GetInstance();
    application.OnApplicationUpdated.Add(monitor, &HangMonitor::Beat);
    // No beat is to be expected during a pause. The monitor has to know of it, or the silence
    // could pass for a hang.
    application.OnApplicationPaused.Add(monitor, [monitor] { monitor->SetPaused(true); });
    application.OnApplicationResumed.Add(monitor, [monitor] { monitor->SetPaused(false); });
    application.OnApplicationWillQuit.Add(monitor, [monitor] { monitor->SetPaused(true); });  // no more frames come
    return *monitor;
}

STARTUP_STEP(ANRSupervisorServiceIntegrator) {
    // Only references are captured, and the values are read at each call. The stats therefore show
    // the id, the time and the scene of that moment and not those of the start-up.
    auto readAppStats = [&client = startup.Get<GameManagerService>(), &engine = Engine::Current()] {
        return ANRAppStats{client.Id(), float(SteadyTime()), engine.scenes.ActiveName()};
    };
    auto& supervisor = startup.MakeService<ANRSupervisorService>(
        MakeHangMonitor(startup), startup.Get<CrashLoggingServiceIntegrator>().Service(), readAppStats,
        /*timeoutCheckSeconds=*/3, /*checkIntervalSeconds=*/4);
    startup.Get<RemoteSettingsService>().Follow<ANRSupervisorOTASettings>(supervisor);
}

STARTUP_STEP(AnrWatchdogIntegrator) {
    // The monitor is made in ANRSupervisorServiceIntegrator, so that step must run before this
    // one. Both checks share its heartbeat and its pauses; a change to the monitor touches both.
    auto& watchdog = startup.MakeService<AnrWatchdogService>(startup.Get<HangMonitor>());
    startup.Get<RemoteSettingsService>().Follow<AnrWatchdogSettings>(watchdog);
}

// ---- Traffic ----

STARTUP_STEP(InitialiseTrafficMonitorService) {
    if (Build::IsProduction())
        startup.MakeService<DummyTrafficMonitorService>().Init();
    else
        startup.MakeService<TrafficMonitorService>(&startup.Get<KavonHttpRequestProvider>()).Init();
}
