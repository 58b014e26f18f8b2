// The remote settings, and the switches that are fetched at the start.
#include "SceneSteps.h"
#include "game/content/ForceUpdateTransitionHandler.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/KavonRemoteConfigController.h"
#include "game/settings/SettingsModels.h"
#include "game/settings/models/EmojiSettingsModel.h"
#include "game/settings/models/QualitySettingsModel.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/gamemanager/GmBaseUrl.h"

#include <SDL.h>
#include <epoxy/gl.h>

// ServiceManager hands over a pointer to the content engine, where startup.Get would give a
// reference, so the service can be made with none. The provider, the emoji filter and
// UpdateRemoteSettings fetch this service through startup.Get, so this step has to run before
// theirs.
STARTUP_STEP(IntegrateRemoteSettingsService) {
    // The level editor has no catalogue.
    startup.MakeService<RemoteSettingsService>(ServiceManager::Get<ContentEngineService>(), SettingsModels(),
                                               ShippedSettings(Engine::Current().resources));
}

STARTUP_STEP(CreateGlobalRemoteSettingsProvider) {
    // The address of the object held by startup is kept here. InitSeasonManager,
    // SetRemoteSettingsService and CreateSessionTracker dereference it, so they need this step
    // first.
    Project().GlobalRemoteSettingsProvider =
        &startup.Make<GlobalRemoteSettingsProvider>(startup.Get<RemoteSettingsService>());
}

STARTUP_STEP(UpdateRemoteSettings) { startup.Get<RemoteSettingsService>().CompleteInitialisation(); }

// ---- Quality and emoji ----

static DeviceFacts FactsOfThisDevice() {
    GLint maxTextureSize = 4096;  // where nothing is drawn: what every device has
    // OpenGL can only be asked while a context is current. Without one the 4096 stays; with one, a
    // driver that reports 16384 replaces it.
    if (SDL_GL_GetCurrentContext()) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &maxTextureSize);
    return {Device::Model(), Build::Data().StoreVendor, SDL_GetSystemRAM(), maxTextureSize};
}

namespace {
// Stands between the remote settings and the quality controller: it passes on the news of an
// update and looks up the answer afresh at each question, so no old quality is kept here.
class QualityOfThisDevice : public IQualitySettingsProvider {
public:
    explicit QualityOfThisDevice(GlobalRemoteSettingsProvider& settings) : settings(settings) {
        // Inside this body the name means the parameter, which is not const, and not the const
        // member of the same name.
        settings.OnRemoteSettingsUpdated.Add(this, [this] { OnRemoteSettingsUpdated.Raise(); });
    }
    // The result may be empty, so whoever asks must cope with a device that has no entry.
    std::optional<QualitySettings> FindForThisDevice() const override {
        return settings.GetDataModelCopy<QualitySettingsModel>().FindFor(device);
    }

private:
    const GlobalRemoteSettingsProvider& settings;
    // Measured once, when the object is made. The texture limit is therefore the real one only if
    // a context is current during SetRemoteSettingsService.
    const DeviceFacts device = FactsOfThisDevice();
};

struct EmojiFilter {
    void OnRemoteSettingsUpdated(EmojiSettingsModel model) {
        // The filter keeps its own copy of the model, because it is called after this method has
        // returned and the parameter is gone.
        Engine::Current().texts.SetEmojiFilter([model](const std::string& name) { return model.IsEmojiAllowed(name); });
    }
};
}

STARTUP_STEP(SetRemoteSettingsService) {
    Project().QualityController->SetRemoteSettingsService(
        &startup.Make<QualityOfThisDevice>(*Project().GlobalRemoteSettingsProvider));
}

STARTUP_STEP(FilterEmojis) {
    startup.Get<RemoteSettingsService>().Follow<EmojiSettingsModel>(startup.Make<EmojiFilter>());
}

// ---- The switches, and the forced update ----

STARTUP_TASK(FetchRemoteConfig) {
    auto& controller = startup.Make<KavonRemoteConfigController>(KavonRemoteConfigController::Surroundings{
        .currentAppVersion = *Project().CurrentAppVersion,
        .storeVendor = Build::Data().StoreVendor,
        .url = "https://api." + GmBaseUrl::Domain() + "/remote-config/production",
        .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
        .localConfig = Engine::Current().resources.ReadText("MetaGameConfigs/LocalConfig", ".json")});
    // Set before the fetch is awaited, so the flags can already be reached while the answer is on
    // its way.
    Project().FeatureFlags = &controller;
    // Kept under its type for HandleForceUpdate and EndIfUpdateIsRequired, which must not run
    // until this task has ended.
    startup.Make<RemoteConfigResult>(co_await controller.FetchRemoteConfig());
}

STARTUP_STEP(CreateForceUpdateTransitionHandler) {
    startup.Make<ForceUpdateTransitionHandler>(
        Project().TransitionService, Project().SceneSettings->forceUpdateScene,
        [](const std::string& sceneName) { Project().InitializationController->NotifyTransitionComplete(sceneName); });
}

STARTUP_STEP(HandleForceUpdate) {
    if (!startup.Get<RemoteConfigResult>().RequiresUpdate) return;
    RequireReadableScene(Project().SceneSettings->forceUpdateScene);
    startup.Get<ForceUpdateTransitionHandler>().HandleForceUpdate();
}

// This assigns in both cases: without a required update it writes false over whatever isOver held.
STARTUP_STEP(EndIfUpdateIsRequired) { startup.isOver = startup.Get<RemoteConfigResult>().RequiresUpdate; }
