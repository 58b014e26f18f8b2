// The remote settings, and the switches that are fetched at the start.
#include "SceneSteps.h"
#include "game/content/ForceUpdateTransitionHandler.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/KavonRemoteConfigController.h"
#include "game/settings/QualityOfThisDevice.h"
#include "game/settings/SettingsModels.h"
#include "game/settings/models/EmojiSettingsModel.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/gamemanager/GmBaseUrl.h"

// Makes the remote settings service from the catalogue and the shipped settings, then the objects
// that read from it, and fetches the switches of the remote config. The service must come before
// its followers, and the fetch before the steps that ask whether an update is required. If one is,
// the game goes to the update scene and the start-up is marked as over.
STARTUP_STEP(IntegrateRemoteSettingsService) {
    // The level editor has no catalogue.
    startup.MakeService<RemoteSettingsService>(ServiceManager::Get<ContentEngineService>(), SettingsModels(),
                                               ShippedSettings(Engine::Current().resources));
}

STARTUP_STEP(CreateGlobalRemoteSettingsProvider) {
    // The startup owns the provider; the project holds a pointer, through which the quality and
    // dialogue steps reach it.
    Project().GlobalRemoteSettingsProvider =
        &startup.Make<GlobalRemoteSettingsProvider>(startup.Get<RemoteSettingsService>());
}

STARTUP_STEP(UpdateRemoteSettings) { startup.Get<RemoteSettingsService>().CompleteInitialisation(); }

// ---- Quality and emoji ----

STARTUP_STEP(SetRemoteSettingsService) {
    // The quality controller gets the settings through an adapter for this device, which needs the
    // global provider from the step above.
    Project().QualityController->SetRemoteSettingsService(
        &startup.Make<QualityOfThisDevice>(*Project().GlobalRemoteSettingsProvider));
}

STARTUP_STEP(FilterEmojis) {
    startup.Get<RemoteSettingsService>().Follow<EmojiSettingsModel>(startup.Make<EmojiFilter>());
}

// ---- The switches, and the forced update ----

STARTUP_TASK(FetchRemoteConfig) {
    // The address is built from the same base domain as the time service and the game manager use,
    // so they all change together. The local config is read from the resources before the request
    // is made.
    auto& controller = startup.Make<KavonRemoteConfigController>(KavonRemoteConfigController::Surroundings{
        .currentAppVersion = *Project().CurrentAppVersion,
        .storeVendor = Build::Data().StoreVendor,
        .url = "https://api." + GmBaseUrl::Domain() + "/remote-config/production",
        .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
        .localConfig = Engine::Current().resources.ReadText("MetaGameConfigs/LocalConfig", ".json")});
    // The switches can be reached while the fetch is still under way. The result is registered
    // after the await, so a step that gets RemoteConfigResult has to wait for this task.
    Project().FeatureFlags = &controller;
    startup.Make<RemoteConfigResult>(co_await controller.FetchRemoteConfig());
}

STARTUP_STEP(CreateForceUpdateTransitionHandler) {
    // The last function reports the update scene to the controller as a completed transition, so
    // the handler needs no knowledge of the start-up.
    startup.Make<ForceUpdateTransitionHandler>(
        Project().TransitionService, Project().SceneSettings->forceUpdateScene,
        [](const std::string& sceneName) { Project().InitializationController->NotifyTransitionComplete(sceneName); });
}

STARTUP_STEP(HandleForceUpdate) {
    if (!startup.Get<RemoteConfigResult>().RequiresUpdate) return;
    // Checked before the handler acts: a player who must update would otherwise be left on an
    // empty scene with no way on.
    RequireReadableScene(Project().SceneSettings->forceUpdateScene);
    startup.Get<ForceUpdateTransitionHandler>().HandleForceUpdate();
}

// Written in both cases, so without a required update the flag is set to false.
STARTUP_STEP(EndIfUpdateIsRequired) { startup.isOver = startup.Get<RemoteConfigResult>().RequiresUpdate; }
