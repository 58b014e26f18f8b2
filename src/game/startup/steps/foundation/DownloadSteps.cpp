// Packs of content: the downloads, the content system above them, and the gate before the first scene.
#include "game/content/QJContentSystem.h"
#include "game/startup/launcher/LauncherSceneController.h"
#include "game/startup/routine/Startup.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DLCService/CatalogueManifests.h"
#include "packages/DLCService/GameContentManifestProvider.h"
#include "packages/gamemanager/GameManagerService.h"

// Builds the download service with its three sources of manifests, puts the content system above
// it and takes the game through the gate to the content root. Each step builds on the one before:
// the content system takes the download service, and the gate asks the content system to move.
// Background downloads get their permission in a step of their own.
STARTUP_STEP(IntegrateDLCService) {
    UnencryptedFileSystem shipped(startup.setup.packs);
    auto& files = startup.MakeService<DLCService>(
        DLCService::Surroundings{.folder = startup.setup.player,
                                 .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
                                 .connectivityService = &startup.Get<ConnectivityService>(),
                                 .builtInFolder = startup.setup.packs / "PrePackedContent"});
    // The file system for shipped files lives only as long as this step, so the provider gets the
    // manifest's content itself, or nullopt if the file could not be loaded.
    auto manifest = shipped.LoadFile("GameContentManifest/GameContentManifest.json");
    auto& game = startup.Get<GameManagerService>();
    auto& catalogue = startup.Get<ContentEngineService>();
    auto& playersFiles = startup.Get<UnencryptedFileSystem>();
    // The id is asked for at each use and not stored, because it can change with a login.
    auto playerId = [&game] { return game.Id(); };
    files.manifestProviders = {
        &startup.Make<GameContentManifestProvider>(&files, &game, playersFiles,
                                                   manifest ? std::optional(*manifest) : std::nullopt),
        &startup.Make<CatalogueManifestProvider<OTAContentFile>>(&files, &catalogue, playerId, playersFiles),
        &startup.Make<CatalogueManifestProvider<EventContentFile>>(&files, &catalogue, playerId, playersFiles)};
}

STARTUP_STEP(CreateContentSystem) {
    Project().ContentSystem =
        &startup.Make<QJContentSystem>(startup.Get<DLCService>(), *Project().GlobalRemoteSettingsProvider,
                                       *Project().UpdateController, startup.setup.packs, startup.setup.player);
}

STARTUP_TASK(InitContentSystem) { return Project().ContentSystem->Initialise(); }

// The launcher's gate stands above the launcher.  A game that began without that one shows the standard gate.
STARTUP_TASK(EnterContentRoot) {
    // The flag lives in the coroutine's frame, so the callback may set it long after this call,
    // while the task is suspended. If the callback comes at once, the wait below ends at its first
    // test.
    bool isEntered = false;
    bool isMoving = Project().ContentSystem->ContentNavigationService.AttemptMoveToNode(
        ContentNavigationService::rootNode, [&] { isEntered = true; },
        LauncherSceneController::Instance() ? "Launcher" : "BlockingInformation");
    // After a refused move nothing would set the flag, and the wait below would not end. The
    // start-up fails here instead.
    if (!isMoving) throw std::runtime_error("Failed to initiate move to Content Root");
    co_await Until([&] {
        // The launcher is looked up anew at each test, since it may be missing. While a gate is
        // shown, each test hides the logo again, so HideLogo must bear repeated calls.
        auto launcher = LauncherSceneController::Instance();
        if (launcher && Project().ContentSystem->ContentGatingSystem.IsGateShown()) launcher->HideLogo();
        return isEntered;
    });
}

STARTUP_STEP(PermitBackgroundDownloads) {
    Project().ContentSystem->BackgroundContentPrioritizer.OnPermissionToDownloadGranted();
}
