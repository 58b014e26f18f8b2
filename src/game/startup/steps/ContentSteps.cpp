// The content catalogue.
#include "game/framework/application/AppLifecycle.h"
#include "game/startup/routine/Startup.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"

// Connectivity, time, game manager and both file systems are fetched from startup, so the steps
// that make them must come first. Only a build outside Production is given the name of the mock
// data file.
STARTUP_STEP(IntegrateContentEngineService) {
    startup.MakeService<ContentEngineService>(ContentEngineService::Surroundings{
        .connectivityService = &startup.Get<ConnectivityService>(),
        .timeService = &startup.Get<TimeService>(),
        .gameManagerService = &startup.Get<GameManagerService>(),
        .fileSystem = startup.Get<UnencryptedFileSystem>(),
        .encryptedFileSystem = startup.Get<EncryptedFileSystem>(),
        .applicationFocusChanged = AppLifecycle::GetInstance().OnApplicationFocusStateChanged,
        .mockDataFile = Build::IsProduction() ? "" : "MockServerContentEngineData.json"});
}

// Hands on the service's own task instead of awaiting it here, so the step ends when that
// initialisation does. IntegrateContentEngineService must have made the service.
STARTUP_TASK(UpdateContentEngine) { return startup.Get<ContentEngineService>().CompleteInitialisation(); }
