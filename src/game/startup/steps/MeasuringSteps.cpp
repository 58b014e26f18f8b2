// How many frames the game shows, and what fills its memory.
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/MemoryGrapher/MemoryGraphingService.h"
#include "packages/PerformanceTracker/PerformanceTrackerService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

namespace {
// Turns signals of the app and of levels into calls on the tracker. It subscribes as it is built,
// so the signal bus must exist by then, and it keeps a reference to the service, which must
// outlive it.
struct PerformanceSignals : Tracked {
    explicit PerformanceSignals(PerformanceTrackerService& service) : service(service) {
        Project().SignalBus->Subscribe<AppClosedSignal>(this, &PerformanceSignals::OnClosed);
        Project().SignalBus->Subscribe<AppPausedSignal>(this, &PerformanceSignals::OnPaused);
        Project().SignalBus->Subscribe<MatchGameEnteredSignal>(this, &PerformanceSignals::OnLevelEntered);
        Project().SignalBus->Subscribe<MatchGameExitingSignal>(this, &PerformanceSignals::OnLevelLeft);
    }
    void OnClosed(const AppClosedSignal&) { service.Save(); }
    // Saves on a pause as well, since a system may end a paused app without a closing signal.
    void OnPaused(const AppPausedSignal&) { service.Save(); }
    // Tracking runs from entering a level until leaving it, so the time spent in menus stays out
    // of it.
    void OnLevelEntered(const MatchGameEnteredSignal&) { service.StartGameplayTracking(); }
    void OnLevelLeft(const MatchGameExitingSignal&) { service.StopGameplayTracking(); }
    PerformanceTrackerService& service;
};
}

STARTUP_STEP(CreatePerformanceTrackerService) {
    auto& service = startup.MakeService<PerformanceTrackerService>(Engine::Current().preferences);
    startup.Make<PerformanceSignals>(service);
}

STARTUP_STEP(SubscribeOnApplicationLoadingComplete) {
    // The tracker is fetched now and not when the event comes, so CreatePerformanceTrackerService
    // must have run. The event's text is ignored, so the call is made whatever it says.
    Project().InitializationController->TransitionCompleteEvent.Add(
        &startup, [&service = startup.Get<PerformanceTrackerService>()](const std::string&) {
            service.OnApplicationLoadingComplete();
        });
}

STARTUP_STEP(CreateMemoryGraphingService) {
    // The argument makes the service, which is then subscribed to its settings. The remote
    // settings service must exist before this step.
    startup.Get<RemoteSettingsService>().Follow<MemoryGraphingServiceOTASettings>(
        startup.MakeService<MemoryGraphingService>());
}
