// How many frames the game shows, and what fills its memory.
#include "game/analytics/PerformanceSignals.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/MemoryGrapher/MemoryGraphingService.h"
#include "packages/PerformanceTracker/PerformanceTrackerService.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

// Makes the two measuring services, for performance and for memory, and joins the first to the
// loading of the game. The performance service has to be made before the step that subscribes it,
// since that step fetches it from the startup. The memory service takes its settings from the
// remote settings service, which must exist by then.
STARTUP_STEP(CreatePerformanceTrackerService) {
    auto& service = startup.MakeService<PerformanceTrackerService>(Engine::Current().preferences);
    startup.Make<PerformanceSignals>(service);
}

STARTUP_STEP(SubscribeOnApplicationLoadingComplete) {
    // The service is captured by reference, so it has to live for as long as this event can fire.
    Project().InitializationController->TransitionCompleteEvent.Add(
        &startup, [&service = startup.Get<PerformanceTrackerService>()](const std::string&) {
            service.OnApplicationLoadingComplete();
        });
}

STARTUP_STEP(CreateMemoryGraphingService) {
    startup.Get<RemoteSettingsService>().Follow<MemoryGraphingServiceOTASettings>(
        startup.MakeService<MemoryGraphingService>());
}
