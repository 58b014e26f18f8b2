// The log, the settings files, the pump, signals, input and scenes.
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/application/AppVersion.h"
#include "game/framework/application/ApplicationSettings.h"
#include "game/framework/application/EventNotifier.h"
#include "game/framework/application/ServiceTicker.h"
#include "game/framework/application/UpdateController.h"
#include "game/framework/input/GestureService.h"
#include "game/framework/quality/FPSUtils.h"
#include "game/framework/quality/PerformanceTunerService.h"
#include "game/framework/quality/QualityController.h"
#include "game/framework/scenes/OpeningSequenceSettings.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/RewardSpriteConfig.h"
#include "game/startup/DeclareSignals.h"
#include "game/startup/routine/Startup.h"

// Lays the ground for other steps: it fills the project's pointers with the settings, the pump,
// the signal bus and the input, and ties the application's lifecycle to signals and to saving. The
// pump starts enabled, and separate steps turn it off and on again. Many steps dereference a
// pointer that another one sets, so they depend on the order in which they are run.
STARTUP_STEP(FixThrenfoldIssue) {}  // on Android a first call through the Java bridge; there is none here

STARTUP_STEP(CreatePerformanceTunerService) { startup.MakeService<PerformanceTunerService>().SetInitialSettings(); }

STARTUP_STEP(SetAppVersion) {
    Project().CurrentAppVersion = &startup.Make<AppVersion>(Build::Data().ApplicationVersion);
}

STARTUP_STEP(SetDebugTimeOffset) { TimeUtils::RestoreDebugTimeOffsets(); }

STARTUP_STEP(CreateQualityController) { Project().QualityController = &startup.Make<QualityController>(); }

STARTUP_STEP(SetLaunchTime) { LocalSaveData::SaveGameLaunchTime(); }

// ---- Settings files ----

STARTUP_STEP(LoadProjectSettings) {
    // The pointer leads into the loaded project settings, so the whole object must be kept as long
    // as the application settings are in use.
    Project().ApplicationSettings =
        &startup.LoadSettings<ProjectSettings>("Settings/ProjectSettings").applicationSettings;
}

STARTUP_STEP(LoadSceneSettings) {
    Project().SceneSettings = &startup.LoadSettings<SceneSettings>("Settings/SceneSettings");
}

STARTUP_STEP(LoadOpeningSequenceSettings) {
    Project().OpeningSequenceSettings =
        &startup.LoadSettings<OpeningSequenceSettings>("Settings/OpeningSequenceSettings");
}

STARTUP_STEP(LoadRewardSpritesConfig) {
    Project().RewardSpriteConfig = &startup.LoadSettings<RewardSpriteConfig>("Settings/RewardSpriteConfig");
}

// ---- The pump ----

STARTUP_STEP(CreateUpdateController) {
    // The pump does not come from startup.Make, so other steps reach it through the project and
    // not through startup.Get.
    Project().UpdateController = &UpdateController::Create();
    Project().UpdateController->Enable();
}

STARTUP_STEP(RegisterUpdateCallback) {
    // The services are ticked from the pump, so they get no ticks while it is disabled.
    Project().UpdateController->RegisterCallback(&startup.Make<ServiceTicker>(), &ServiceTicker::Tick);
}

// A step that runs between this one and EnableUpdateController must not wait for something that
// only the pump brings about.
STARTUP_STEP(DisableUpdateController) { Project().UpdateController->Disable(); }

STARTUP_STEP(EnableUpdateController) { Project().UpdateController->Enable(); }

// ---- Signals ----

STARTUP_STEP(CreateSignalBus) { Project().SignalBus = &startup.Make<SignalBus>(); }

// PrepareAppLifecycleSignals fires its first signal at once, so the declarations belong before it.
STARTUP_STEP(InitSignalBus) { DeclareSignals(*Project().SignalBus); }

STARTUP_STEP(PrepareAppLifecycleSignals) {
    Project().SignalBus->Fire(AppLaunchedSignal());
    AppLifecycle& application = AppLifecycle::GetInstance();
    // The handlers look up the bus when they run and do not keep it, so the project's pointer must
    // stay valid until the application has quit.
    application.OnApplicationWillQuit.Add(&startup, [] { Project().SignalBus->Fire(AppClosedSignal()); });
    application.OnApplicationPaused.Add(&startup, [] { Project().SignalBus->Fire(AppPausedSignal()); });
    application.OnApplicationPaused.Add(&startup, [] { LocalSaveData::SaveToDisk(); });  // it may never be resumed
    application.OnApplicationResumed.Add(&startup, [] { Project().SignalBus->Fire(AppResumedSignal()); });
    Project().SignalBus->MarkFiringSafe();
}

STARTUP_STEP(CreateEventNotifier) {
    auto& notifier = startup.Make<EventNotifier>();
    // The bus reports a signal by its type and the notifier's listeners wait for a name, so it is
    // translated here. Signals fired before this step do not reach the notifier.
    Project().SignalBus->OnSignalFired.Add(
        &notifier, [&notifier](std::type_index signal) { notifier.NotifyListeners(SignalBus::NameOf(signal)); });
    Project().EventNotifier = &notifier;
}

// ---- Frames and input ----

STARTUP_STEP(CreateApplicationControllers) {
    // The frame rate comes from the settings file, so LoadProjectSettings must have run.
    Engine::Current().frameRate = Project().ApplicationSettings->frameRate;
    Engine::Current().isMultiTouch = false;
}

STARTUP_STEP(CreateFPSUtils) { Project().FPSUtils = &startup.Make<FPSUtils>(*Project().ApplicationSettings); }

STARTUP_STEP(CreateInputService) { Project().InputService = &startup.Make<InputService>(*Project().UpdateController); }

STARTUP_STEP(CreateGestureService) {
    // Gestures are built on the input service, so CreateInputService comes first; both also take
    // the pump.
    Project().GestureService = &startup.Make<GestureService>(*Project().InputService, *Project().UpdateController);
}
