/*
 * Brings the game's services up one by one and then moves to the first scene.
 * ExecuteStartupFlowRoutine sets the order, in which later steps use what earlier ones have put
 * into Project() or the ServiceManager. Many steps first set a critical error code, so that a
 * failure can be tied to its step. The services are created through Make and destroyed in reverse,
 * newest first. The last step starts a transition, and OnNextSceneLoaded reports its end through
 * TransitionCompleteEvent.
 */
#include "InitializationController.h"

#include "DeclareSignals.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/audio/AudioDispatcher.h"
#include "game/audio/HapticFeedback.h"
#include "game/audio/SonvexAudioService.h"
#include "game/content/ArchivesOnDevice.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/Refs.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/application/AppVersion.h"
#include "game/framework/application/ApplicationSettings.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/input/GestureService.h"
#include "game/framework/popups/EscapeSystem.h"
#include "game/framework/quality/FPSUtils.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/quality/QualityController.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/framework/scenes/SceneActivityService.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/Rewards.h"
#include "game/level/PlayerInMemory.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "packages/BuildManager/Build.h"
#include "packages/BuildManager/Settings.h"
#include "packages/Localisation/LocalisationManager.h"

#include <fstream>

// The last one made may use all others until it is gone.
InitializationController::~InitializationController() {
    while (!owned.empty()) owned.pop_back();
}

// The order of the steps is part of the design. The project settings come before the application
// controllers, the UpdateController before input, input before gestures, audio before the
// transitions, and the signals before the first one is fired. Check what a step reads from
// Project() before moving it.
Task<> InitializationController::ExecuteStartupFlowRoutine(float splashScreenShowTime) {
    // The timer is created before the work and awaited after it, so the time of the splash screen
    // overlaps with the loading and is not added to it.
    Routine splash = Seconds(splashScreenShowTime);
    co_await NextFrame();  // so that the launcher is seen before the work begins
    SetAppVersion();
    TimeUtils::RestoreDebugTimeOffsets();
    CreatePerformanceTunerService();
    CreateQualityController();
    LoadSceneSettings();
    LoadProjectSettings();
    DeclareSignals();
    CreateApplicationControllers();
    IntegrateHapticsService();
    SetupAudioService();
    CreateTransitionService();
    CreateInputService();
    CreateGestureService();
    CreateEventNotifier();
    CreateTutorialController();
    InitialiseSceneActivityService();
    LoadLevelToPlay();
    PrepareAppLifecycleSignals();
    Project().MusicTriggers->TriggerAppStart();
    SetLaunchTime();
    co_await splash;
    SetCriticalErrorCode(LaunchErrorCodes::PostInitialisation);
    StartTransitionToStarterScene();
}

// Takes the resource's path without its ending: "Settings/SceneSettings" is read from
// Settings/SceneSettings.json. A missing file throws a DataError, and the settings object is made
// only after that check. Callers keep pointers to the result, so it has to come from Make and not
// from a local variable.
template<class T> T& InitializationController::LoadSettings(const std::string& resource) {
    auto text = Engine::Current().resources.ReadText(resource, ".json");
    if (!text) throw DataError(resource + ".json is missing");
    T& settings = Make<T>();
    FromJson(Json::parse(*text), settings);
    return settings;
}

void InitializationController::LoadSceneSettings() {
    SetCriticalErrorCode(LaunchErrorCodes::LoadSceneSettings);
    Project().SceneSettings = &LoadSettings<SceneSettings>("Settings/SceneSettings");
}

namespace {
// Mirrors the outer object of ProjectSettings.json, in which the application's settings lie under
// the key "applicationSettings".
struct ProjectSettings {
    ApplicationSettings applicationSettings;
    void Describe(Fields& fields) { fields("applicationSettings", applicationSettings); }
};
}

void InitializationController::LoadProjectSettings() {
    SetCriticalErrorCode(LaunchErrorCodes::LoadProjectSettings);
    // This points at a member inside the ProjectSettings object, so it is valid for as long as
    // that whole object lives.
    Project().ApplicationSettings = &LoadSettings<ProjectSettings>("Settings/ProjectSettings").applicationSettings;
}

void InitializationController::LoadRewardSpritesConfig() {
    SetCriticalErrorCode(LaunchErrorCodes::LoadRewardSpritesConfig);
    Project().RewardSpriteConfig = &LoadSettings<RewardSpriteConfig>("Settings/RewardSpriteConfig");
}

void InitializationController::SetAppVersion() {
    SetCriticalErrorCode(LaunchErrorCodes::SetAppVersion);
    Project().CurrentAppVersion = &Make<AppVersion>(Build::Data().ApplicationVersion);
}

void InitializationController::CreateLocalisationManager() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateLocalisationManager);
    Engine& engine = Engine::Current();
    auto& manager = Make<LocalisationManager>(engine.resources, engine.locales);
    // The manager must be registered before ShowCurrentLanguage runs, which fetches it from the
    // ServiceManager.
    ServiceManager::Add(manager);
    engine.words.find = LocalisationUtils::GetLocalisedTextFromKey;
    manager.LocaleChanged.Add(this, &InitializationController::ShowCurrentLanguage);
    // The first language needs this direct call, because the event was subscribed to after the
    // manager had been constructed.
    ShowCurrentLanguage();
}

void InitializationController::ShowCurrentLanguage() {
    Engine& engine = Engine::Current();
    engine.texts.SetLanguage(ServiceManager::Get<LocalisationManager>()->CurrentLanguage().LanguageCode);
    // The version goes up after the language is set, so whoever compares versions does not meet
    // the new number together with the old language.
    ++engine.words.version;
}

// Levels that are still being made are no part of the game's data.
static std::optional<std::string> ReadTextFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return file ? std::optional(std::string(std::istreambuf_iterator<char>(file), {})) : std::nullopt;
}

// Around the levels there is not much yet: a player whom nobody remembers, no ads and no shop.
void InitializationController::CreateLevelServices() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateLevelLibrary);
    const Resources& resources = Engine::Current().resources;
    // The lambda is handed on to LevelServices and used beyond this function, which works because
    // it holds the controller and the engine's resources, not locals. looseLevelFile is compared
    // at each call, so a file chosen later is still found. That one name is read straight from
    // disk, and other names come from the game's resources.
    auto readText = [this, &resources](const std::string& name) {
        return name == looseLevelFile ? ReadTextFile(name) : resources.ReadText(name, ".json");
    };
    LevelLibrary library;
    // Without a library file the list is read as an empty array, and the library then holds no
    // levels. It has to be loaded here, before it is moved into the services.
    library.Load(readText("Match/Data/LevelLibrary").value_or("[]"));
    auto& services = Make<LevelServices>(std::move(library), readText);
    auto& player = Make<PlayerInMemory>();
    // These four point into the one PlayerInMemory, so they share its state, and it must live as
    // long as the services do.
    services.inventory = &player.inventory;
    services.lives = &player.lives;
    services.progress = &player.progress;
    services.metaGame = &player.rewards;
    // Menu and levels get the same object, so a change made through one is seen through the other.
    Project().MenuServices = Project().LevelServices = &services;
}

// Nothing is downloaded yet: packs of levels are archives among the game's data.
void InitializationController::CreateOtaLevelFileOverrideProvider(const std::filesystem::path& data,
                                                                  const std::filesystem::path& player) {
    // The level services must exist by now. With data as "data", the shipped archives are looked
    // for in data/OtaContent; an empty player path stays empty and does not turn into a relative
    // "OtaContent".
    LevelServices& services = LevelServices::Current();
    auto& archives = Make<ArchivesOnDevice>(data / "OtaContent", player.empty() ? "" : player / "OtaContent");
    services.levelOverrides = &Make<OtaLevelFileOverrideProvider>(archives, services.remoteSettings);
    services.levels.SetOverrides(services.levelOverrides);
}

void InitializationController::LoadLevelToPlay() {
    LevelServices& services = LevelServices::Current();
    // A level that was chosen beforehand has a file name and is kept. Otherwise the player's own
    // next level is taken.
    if (services.levels.LevelFileName().empty()) services.levels.SetLevelIndex(services.progress->LevelToPlay());
}

void InitializationController::DeclareSignals() {
    SetCriticalErrorCode(LaunchErrorCodes::DeclareSignals);
    // The bus is put into Project() first and then given its signals by the free function of the
    // same name; the leading colons keep the call from coming back to this method.
    Project().SignalBus = &Make<SignalBus>();
    ::DeclareSignals(*Project().SignalBus);
}

void InitializationController::PrepareAppLifecycleSignals() {
    SetCriticalErrorCode(LaunchErrorCodes::PrepareAppLifecycleSignals);
    // The launch is fired directly, while quitting, pausing and resuming are passed on from
    // AppLifecycle whenever they happen. The handlers look the bus up in Project() at that moment
    // and capture nothing.
    Project().SignalBus->Fire(AppLaunchedSignal());
    AppLifecycle& application = AppLifecycle::GetInstance();
    application.OnApplicationWillQuit.Add(this, [] { Project().SignalBus->Fire(AppClosedSignal()); });
    application.OnApplicationPaused.Add(this, [] { Project().SignalBus->Fire(AppPausedSignal()); });
    application.OnApplicationPaused.Add(this, [] { LocalSaveData::SaveToDisk(); });  // it may never be resumed
    application.OnApplicationResumed.Add(this, [] { Project().SignalBus->Fire(AppResumedSignal()); });
    // This stays last, when the lifecycle handlers are in place.
    Project().SignalBus->MarkFiringSafe();
}

void InitializationController::SetLaunchTime() {
    SetCriticalErrorCode(LaunchErrorCodes::SetLaunchTime);
    LocalSaveData::SaveGameLaunchTime();
}

void InitializationController::CreateQualityController() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateQualityController);
    Project().QualityController = &Make<QualityController>();
}

void InitializationController::CreatePerformanceTunerService() {
    auto& tuner = Make<PerformanceTunerService>();
    // The tuner is registered because the transition to the first scene fetches it from the
    // ServiceManager, to record how long the change takes.
    ServiceManager::Add(tuner);
    tuner.SetInitialSettings();
}

void InitializationController::CreateApplicationControllers() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateApplicationControllers);
    // ApplicationSettings is dereferenced here, so LoadProjectSettings must have run.
    Engine::Current().frameRate = Project().ApplicationSettings->frameRate;
    Engine::Current().isMultiTouch = false;
    Project().FPSUtils = &Make<FPSUtils>(*Project().ApplicationSettings);
    UpdateController& updates = UpdateController::Create();
    Project().UpdateController = &updates;
    // The callback is registered before the updates are enabled, so the first one already reaches
    // the services.
    updates.RegisterCallback(this, &InitializationController::UpdateServices);
    updates.Enable();
}

// Each update passes the engine's frame time on to the registered services.
void InitializationController::UpdateServices() { ServiceManager::Update(Engine::Current().delta); }

void InitializationController::IntegrateHapticsService() {
    SetCriticalErrorCode(LaunchErrorCodes::IntegrateHapticsService);
    auto& haptics = Make<HapticFeedbackService>();
    ServiceManager::Add(haptics);
    HapticServiceIntegrator::Integrate(haptics);
}

void InitializationController::SetupAudioService() {
    SetCriticalErrorCode(LaunchErrorCodes::SetupAudioService);
    auto& audio = Make<SonvexAudioService>();
    // One object plays the sounds and also answers for the mute switches. It is published and
    // initialised before the dispatcher is made.
    Project().SonvexAudioService = &audio;
    Project().MuteSwitches = &audio;
    audio.Initialise();
    Project().AudioDispatcher = &Make<AudioDispatcher>();
}

// With the covers, the queue of scenes and the cues of the music: they stand in a screen that survives all scenes.
void InitializationController::CreateTransitionService() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateTransitionServiceProvider);
    // Nothing here assigns Project().TransitionService: loading the prefab must have set it by the
    // time this returns, as the next statement uses it. The AudioDispatcher must exist too, since
    // it is subscribed to the moment when the old scene is hidden.
    LoadObject("Prefabs/Transitions");
    Project().TransitionService->OutSceneHiddenEvent.Add(Project().AudioDispatcher.Get(),
                                                         &AudioDispatcher::LoadUnloadLevelAudio);
}

void InitializationController::CreateInputService() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateInputService);
    // This needs the UpdateController from CreateApplicationControllers.
    Project().InputService = &Make<InputService>(*Project().UpdateController);
}

void InitializationController::CreateGestureService() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateGestureService);
    // Gestures are built on the input service, so CreateInputService has to come first.
    Project().GestureService = &Make<GestureService>(*Project().InputService, *Project().UpdateController);
}

void InitializationController::CreateEventNotifier() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateEventNotifier);
    Project().EventNotifier = &Make<EventNotifier>();
}

void InitializationController::CreateTutorialController() {
    SetCriticalErrorCode(LaunchErrorCodes::CreateTutorialController);
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };  // there are no tutorials yet
}

void InitializationController::InitialiseSceneActivityService() { ServiceManager::Add(Make<SceneActivityService>()); }

void InitializationController::StartTransitionToStarterScene() {
    Ref<TransitionService> transitions = Project().TransitionService;
    // The subscription comes before the start of the transition, so that its end cannot be missed.
    transitions->TransitionCompleteEvent.Add(this, &InitializationController::OnNextSceneLoaded);
    ServiceManager::Get<PerformanceTunerService>()->StartRecordingLauncherSceneLoading();
    // The launcher's own cover lies over the change.
    transitions->StartTransition(
        {.target = starterScene.empty() ? Project().SceneSettings->mainMenuScene : starterScene,
         .duration = 0.125f,
         .useTransitionView = false});
}

void InitializationController::OnNextSceneLoaded(const std::string& sceneName) {
    // The handler removes itself first and so hears one transition only; later changes of scene do
    // not raise this class's own event of the same name. Listeners are told last, after the
    // recording has stopped.
    Project().TransitionService->TransitionCompleteEvent.Remove(this, &InitializationController::OnNextSceneLoaded);
    ServiceManager::Get<PerformanceTunerService>()->StopRecordingLauncherSceneLoading();
    TransitionCompleteEvent.Raise(sceneName);
}
