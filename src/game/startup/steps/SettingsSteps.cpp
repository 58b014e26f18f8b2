// The remote settings, and the switches that are fetched at the start.
#include "game/content/ForceUpdateTransitionHandler.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/KavonRemoteConfigController.h"
#include "game/settings/SettingsFolder.h"
#include "game/settings/SettingsModels.h"
#include "game/startup/SettingsStandIn.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/gamemanager/GmBaseUrl.h"

STARTUP_STEP(IntegrateRemoteSettingsService) {
    startup.Make<SettingsStandIn>(Build::IsProduction() ? "" : startup.setup.data / "../server/content/settings");
    auto& served = startup.Make<SettingsFolder>("");
    startup.MakeService<RemoteSettingsService>(&served, SettingsModels(), Engine::Current().resources,
                                               embeddedGameSettingsFilePath);
}

STARTUP_STEP(CreateGlobalRemoteSettingsProvider) {
    Project().GlobalRemoteSettingsProvider =
        &startup.Make<GlobalRemoteSettingsProvider>(startup.Get<RemoteSettingsService>());
}

STARTUP_STEP(UpdateRemoteSettings) { startup.Get<RemoteSettingsService>().CompleteInitialisation(); }

// ---- The switches, and the forced update ----

STARTUP_TASK(FetchRemoteConfig) {
    auto& controller = startup.Make<KavonRemoteConfigController>(KavonRemoteConfigController::Surroundings{
        .currentAppVersion = *Project().CurrentAppVersion,
        .storeVendor = Build::Data().StoreVendor,
        .url = "https://api." + GmBaseUrl::Domain() + "/remote-config/production",
        .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
        .localConfig = Engine::Current().resources.ReadText("MetaGameConfigs/LocalConfig", ".json")});
    Project().FeatureFlags = &controller;
    startup.Make<RemoteConfigResult>(co_await controller.FetchRemoteConfig());
}

STARTUP_STEP(CreateForceUpdateTransitionHandler) {
    startup.Make<ForceUpdateTransitionHandler>(
        Project().TransitionService, Project().SceneSettings->forceUpdateScene,
        [](const std::string& sceneName) { Project().InitializationController->NotifyTransitionComplete(sceneName); });
}

STARTUP_STEP(HandleForceUpdate) {
    if (startup.Get<RemoteConfigResult>().RequiresUpdate)
        startup.Get<ForceUpdateTransitionHandler>().HandleForceUpdate();
}

STARTUP_STEP(EndIfUpdateIsRequired) { startup.isOver = startup.Get<RemoteConfigResult>().RequiresUpdate; }
