// The content catalogue, and the texts that are downloaded.
#include "game/content/AdditionalLocalisationManager.h"
#include "game/content/OTAContentManager.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/startup/routine/Startup.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DLCService/DLCService.h"
#include "packages/EventService/EventService.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"

// Builds the content catalogue, completes it and switches it to the player who is logged in, then
// sets up the downloaded texts. The switch holds up the start for a limited time; content that
// comes later is followed by a refresh of settings and events in the background. The additional
// texts need the content manager, and that one needs the download service.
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

STARTUP_TASK(UpdateContentEngine) { return startup.Get<ContentEngineService>().CompleteInitialisation(); }

// Settings and events differ from player to player.  On a slow line they come while he plays already, as after a start.
static Task<> TakeUpLate(Ref<ContentEngineService> content, Ref<RemoteSettingsService> settings,
                         Ref<EventService> events) {
    // The service may be gone before the content comes. It is tested first, so that the other two
    // questions are not put to it then.
    co_await Until([content] { return !content || content->IsRemote() || content->WaitingData().IsRemote(); });
    if (settings) settings->RefreshSettingsFromContentEngine();
    if (events) events->RefreshEventsFromContentEngine();
}

STARTUP_TASK(SwitchContentUser) {
    auto& content = startup.Get<ContentEngineService>();
    // The content already belongs to this player, so there is nothing to switch and nothing to
    // wait for.
    if (content.ContentData().UserId == startup.Get<GameManagerService>().Id()) co_return;
    // The wait is measured in real seconds: a switch that needs 25 holds up the start for 10.
    co_await EndsWithin(content.SwitchUser(), /*realSeconds=*/10);
    // What counts is whether remote content is waiting, not how the wait ended. The task is not
    // awaited, so the start-up goes on while it runs.
    if (!content.WaitingData().IsRemote())
        (void)TakeUpLate(&content, &startup.Get<RemoteSettingsService>(), &startup.Get<EventService>());
}

// ---- Downloaded texts ----

STARTUP_STEP(CreateAdditionalLocalisationManager) {
    Project().AdditionalLocalisationManager = &startup.Make<AdditionalLocalisationManager>();
}

STARTUP_STEP(CreateOtaContentManager) { startup.Make<OTAContentManager>(); }

// The manager is made without the download service and gets it only here, so the two can be made
// in either order.
STARTUP_STEP(InitOtaService) { startup.Get<OTAContentManager>().CompleteInitialisation(startup.Get<DLCService>()); }

STARTUP_STEP(CompleteAdditionalLocalisation) {
    startup.Get<AdditionalLocalisationManager>().CompleteInitialisation(startup.Get<OTAContentManager>(),
                                                                        startup.Get<LocalisationManager>());
}
