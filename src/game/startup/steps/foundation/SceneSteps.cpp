// Changes of scene, and the way from the launcher to the first one.
#include "SceneSteps.h"

#include "engine/Screen.h"
#include "engine/ScreenFile.h"
#include "game/audio/AudioDispatcher.h"
#include "game/framework/quality/CachedAssetCleanupController.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/LevelServices.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "game/settings/KavonRemoteConfigController.h"
#include "game/startup/launcher/LauncherSceneController.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/AssetBundles/AssetManager.h"

// Prepares the changes of scene and takes the player from the launcher to the first scene. The
// transition service comes first, because the cleanup of assets and the controller of the start-up
// subscribe to its events. The login is then started at one of two points: before the first scene
// if the remote config forces a wait for the level packs, otherwise once that scene has loaded.
// Scenes are checked by this function before a transition to them begins, so a bad file ends in an
// error and not in an empty screen.
void RequireReadableScene(const std::string& scene) {
    auto file = ReadScreenFile(std::filesystem::path(scene).replace_extension().generic_string());
    if (!file->error.empty()) throw DataError(file->error);
}

// This screen holds the loading screens, the queue of scenes and the music's cues, and survives every scene.
STARTUP_STEP(CreateTransitionServiceProvider) {
    // Has to be loaded before the lines below, which subscribe to the transition service that
    // comes with it.
    LoadObject("Prefabs/Transitions");
    // Audio and assets are exchanged once the old scene is hidden; any earlier, and it could lose
    // what it still shows or plays.
    Project().TransitionService->OutSceneHiddenEvent.Add(Project().AudioDispatcher.Get(),
                                                         &AudioDispatcher::LoadUnloadLevelAudio);
    Project().TransitionService->OutSceneHiddenEvent.Add(Project().AssetManager.Get(),
                                                         &AssetManager::UnloadUnusedAssets);
}

STARTUP_STEP(CreatedCachedAssetCleanupController) {
    // The quality controller and the asset manager are dereferenced here, so the steps that make
    // them must have run.
    auto& cleanup = startup.Make<CachedAssetCleanupController>(*Project().QualityController, *Project().AssetManager);
    Project().CachedAssetCleanupController = &cleanup;
    Project().TransitionService->TransitionCompleteEvent.Add(&cleanup,
                                                             &CachedAssetCleanupController::OnSceneTransitionCompleted);
    Engine::Current().addressOpened.Add(&cleanup, &CachedAssetCleanupController::OnWillShellOutOfApp);
    // The cleanup does not know the levels; it asks through this event, and the level services
    // drop what they have cached.
    cleanup.OnCacheCleanupRequested.Add(Project().LevelServices.Get(), &LevelServices::DropCachedContent);
}

STARTUP_STEP(ShowLogo) {
    // The launcher is missing when the game starts straight into a level; this step and the wait
    // for the splash then do nothing.
    if (auto launcher = LauncherSceneController::Instance()) launcher->ShowLogo();
}

STARTUP_TASK(WaitForSplash) {
    if (auto launcher = LauncherSceneController::Instance()) co_await launcher->WhenSplashIsOver();
}

STARTUP_TASK(WaitForOtaIfForced) {
    if (!startup.Get<RemoteConfigResult>().ForceWaitForOta) co_return;
    auto& connector = startup.Get<DeferredConnector>();
    auto& packs = startup.Get<OtaLevelFileOverrideProvider>();
    // Starts the login without waiting for its result; the loop below does the waiting.
    connector.ConnectAndReport();
    // Both conditions must hold in the same check. A login that has failed is no longer in
    // progress and so does not block, but packs that are not initialised do.
    co_await Until([&] { return !connector.IsConnectionInProgress() && packs.AreAllPacksInitialised(); });
}

// Without a loading screen: the launcher stays in front until the scene is there.  Where there is none, as with
// --level, nothing shows until then.
STARTUP_STEP(StartTransitionToStarterScene) {
    if (!LauncherSceneController::Instance()) Engine::Current().Root().alpha = 0;
    SceneTransition transition = {.target = startup.starterScene.empty() ? Project().SceneSettings->mainMenuScene
                                                                         : startup.starterScene,
                                  .duration = 0.125f,
                                  .useTransitionView = false};
    // Comes before the recording and the transition are started, so that a throw leaves neither of
    // them half done.
    RequireReadableScene(transition.target);
    // With a forced wait, the connector has been started by the earlier task, so it is not started
    // again here. The recording is begun and ended within this branch, which keeps the two calls
    // paired.
    if (!startup.Get<RemoteConfigResult>().ForceWaitForOta) {
        startup.Get<PerformanceTunerService>().StartRecordingLauncherSceneLoading();
        // Runs after this step has returned and holds the startup by reference, so the startup has
        // to live until the scene has loaded.
        transition.onNextSceneLoaded = [&startup] {
            startup.Get<DeferredConnector>().ConnectAndReport();
            startup.Get<PerformanceTunerService>().StopRecordingLauncherSceneLoading();
        };
    }
    // Subscribed before the transition starts, so that its completion cannot be missed.
    Project().TransitionService->TransitionCompleteEvent.Add(Project().InitializationController.Get(),
                                                             &InitializationController::OnNextSceneLoaded);
    Project().TransitionService->StartTransition(std::move(transition));
}

// ---- Reports on the start-up itself ----

STARTUP_STEP(LogSystemCreation) { Project().InitializationController->benchmarker->Log("System Creation"); }

STARTUP_STEP(ReportBenchmark) {
    IBenchmarker& benchmarker = *Project().InitializationController->benchmarker;
    // Stopped first, so that writing the report is not part of the time it reports.
    benchmarker.Stop();
    benchmarker.Report([](const std::string& text) { Log(LogLevel::Warn, text); });
}
