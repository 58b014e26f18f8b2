/*
 * Gives the steps of the start-up fixed numbers and holds the one that has been reached. The
 * handler begins at None, Init puts it on LaunchSceneAwake, and calls of SetCriticalErrorCode move
 * it on. Readers can take the step as an enumerator, as a plain number that may belong to a finer
 * step, or as a text about the steps so far. The clock starts when the handler is made and not
 * with Init, so the time between the two belongs to the measured start as well.
 */
#pragma once
// Numbers of the steps of the start-up.  A player who meets the launch error screen reads one of them to the support,
// so none may ever change.  Those above a million are steps inside the loading of the player's state.
#include "base/Base.h"

// A name without a number takes the one before it plus one, so inserting or removing a name in the
// middle shifts those behind it up to the next explicit number. CreateAgeGateService = 185 stands
// between 110 and 111, which is why the next name has to state its 111. A name added without a
// number after CreateTutorialFullScreenController, which is 184, would become 185 too and clash
// with it. The gaps, such as 153, 169 and 305, come from explicit numbers and must not be closed
// up. The finest steps append three digits to their parent: 1154001 gives 1154001001 to
// 1154001038.
ENUM(LaunchErrorCodes, None = 0, SetAppVersion = 100, LoadSceneSettings, DeclareSignals, CreateApplicationControllers,
     CreateSharedTechServices, CreateGlobalRemoteSettingsProvider, SetupAudioService, CreateGameModelProviders,
     CreateSerializationService, CreateTransitionServiceProvider, CreateGDPRService, CreateAgeGateService = 185,
     CreateGMItemManagerRetriever = 111, CreateObjectiveTypeLibrary, CreateItemManagerProvider, CreatePreGameBoostData,
     CreateInGameBoostData, CreateTokenSubObjectiveTypes, CreateAdsPlacementService, CreatePlayerLivesController,
     CreateTopMenuController, CreateProgressModelRegistrar, CreatePlayerStateController, CreateSessionTracker,
     CreateFTUEController, CreateGestureServiceProvider, CreateEventNotifier, CreateTutorialProgressDS,
     CreateTutorialController, CreateObjectFinderSystem, CreateScreenMaskingSystem, CreateLevelLibrary,
     CreateLevelConfigProvider, SetupRandomisedNamesConfig, SetupTutorialPointerController,
     CreateTutorialPromptController, CreateTutorialMenuBlocker, CreateTutorialGroupManager,
     CreateTutorialPrerequisiteProvider, CreateTutorialLibraryLoader, CreateRewardManager, CreateRecipeController,
     CreateIAPManager, CreateThemeManager, CreateCustomerSupportController, SetPlatformAdService, CreateAdsFlow,
     CreateGameSettingsDataModelProvider, CreateMetaGameHandler, CreateOTALevelOverrideProvider, CreateRateUsService,
     CreateLocalExperimentService, CreateDialogueProvider, CreateLocalSegmentationService, LinkSocialService = 154,
     LinkIOSFacebook, CreateMetaRegionsConfig, CreateClansControllers, CreateContentManagers,
     CreatePurchaseHistoricRecipeController, CreateProductPlacementManager, IntegrateCrashLoggingService,
     SetupTutorialSettings, SetupDeepLinkingService, CreateQualityController, SetRemoteSettingsService,
     CreatedCachedAssetCleanupController, CreateInputService, CreateGestureService, SetupVirtualDependencies = 170,
     CreateContentAbstractionSystem, LoadProjectSettings, LoadOpeningSequenceSettings, LoadRewardSpritesConfig,
     InitialiseCharacters = 180, InitialiseMainThreadDispatcher, InitialiseInput, InitialiseAutobot,
     CreateTutorialFullScreenController, SetupFirebaseService = 301, CreatePerformanceTrackerService,
     CreateLocalisationManager, CreateGameIAPService, CreateGameManagerService = 306,
     CreateLocalClientEventService = 309, CreateCustomerSupportService, CreatePlayerLeaderboardService,
     CreateClanLeaderboardService, IntegrateRemoteNotificationsService, IntegrateAdService, IntegrateAnalyticsService,
     IntegrateDLCService, IntegrateHapticsService, IntegrateLocalNotifications, IntegrateCrossPromoService,
     CreateGiftService, RegisterUpdateCallback, IntegrateContentEngineService = 323, IntegrateRemoteSettingsService,
     IntegrateEventService, RegisterEvents, IntegrateUserAttributionService, LaunchSceneAwake = 1000,
     InitialiseDebugManager = 1002, InitConnectivityAndTimeServices = 1010, FinishInitConnectivityAndTimeServices,
     CompleteTimeInitialisation, SetDebugTimeOffset = 1020, SetLoadStatus = 1030, CacheGameManagerService,
     ConnectToGM = 1040, WaitForTimeServiceInit = 1050, RegisterUpdateCachedCooldownStates = 1055,
     InitIAPManager = 1060, FilterEmojis, InitProjectReferences = 1070, SubscribeDefaultSignals = 1080,
     UpdateContentEngine = 1090, UpdateRemoteSettings, AddDebugServices, SetupForceUpdateTransition,
     PostGameManagerInit = 1100, InitXPromoService = 1110, InitOTAService, InitLocalNotifications = 1120,
     InitCustomerSupportService = 1130, LogGMConnectResponse = 1140, InitPlayerServices = 1142,
     InitClanController = 1156, RefreshEventPool = 1160, CompleteEventServiceInit, SyncPlayerProfile = 1170,
     CreateSamplingRate = 1180, InitPlayerLivesController = 1190, SetupIAPService, InitChatService = 1200,
     WaitForChatServiceInit, QueuedAttemptToFetchAdditionalProducts, PrepareAppLifecycleSignals,
     WaitUntilSystemsInitialised = 1220, EnableRegularPurchasingFlow = 1240, InitLocalExperimentService = 1260,
     ForceUpdateTransition = 1270, InitSeasonManager, SetLaunchTime = 1280, EnableUpdateController = 1290,
     StartGDPRCheck = 1300, PostGDPRInit = 1310, StartTransitionToStarterScene = 1320,
     StartTransitionToGDPRScene = 1400, PostInitialisation = 1500, InitPlayerStateController = 1154001,
     ReadProgressSaveDataFromExternalSource, MetaGameHandlerInitialise, InitPlayerStateController001 = 1154001001,
     InitPlayerStateController002, InitPlayerStateController003, InitPlayerStateController004,
     InitPlayerStateController005, InitPlayerStateController006, InitPlayerStateController007,
     InitPlayerStateController008, InitPlayerStateController009, InitPlayerStateController010,
     InitPlayerStateController011, InitPlayerStateController012, InitPlayerStateController013,
     InitPlayerStateController014, InitPlayerStateController015, InitPlayerStateController016,
     InitPlayerStateController017, InitPlayerStateController018, InitPlayerStateController019,
     InitPlayerStateController020, InitPlayerStateController021, InitPlayerStateController022,
     InitPlayerStateController023, InitPlayerStateController024, InitPlayerStateController025,
     InitPlayerStateController026, InitPlayerStateController027, InitPlayerStateController028,
     InitPlayerStateController029, InitPlayerStateController030, InitPlayerStateController031,
     InitPlayerStateController032, InitPlayerStateController033, InitPlayerStateController034,
     InitPlayerStateController035, InitPlayerStateController036, InitPlayerStateController037,
     InitPlayerStateController038);

// Keeps the step that the start-up is at, and how long each one took.
class LaunchCodeHandler {
public:
    // Goes through SetCriticalErrorCode, as later steps do, rather than writing the field, so that
    // the first step is treated like the others. Before this call the code is None, which is 0.
    void Init() { SetCriticalErrorCode(LaunchErrorCodes::LaunchSceneAwake); }
    void SetCriticalErrorCode(LaunchErrorCodes code);
    LaunchErrorCodes CriticalErrorCodeMainRoutine() const { return criticalErrorCodeMainRoutine; }
    // A plain int, while CriticalErrorCodeMainRoutine gives the enumerator. The largest code,
    // 1154001038, still fits into 32 bits, whose limit is 2147483647; three more digits for a
    // still finer level would not.
    int ShownCode() const;                                  // that of a finer step while one runs
    // A reference into the handler: copy the text if it has to outlive the handler or must stay as
    // it is at this moment.
    const std::string& Report() const { return allDebug; }  // a line for each step

private:
    using Clock = std::chrono::steady_clock;
    // Holds the step of the main routine only; for the number that takes finer steps into account,
    // use ShownCode.
    LaunchErrorCodes criticalErrorCodeMainRoutine = LaunchErrorCodes::None;
    // A steady clock never jumps when the device's time is set, so differences from this point
    // cannot turn negative or leap during the start-up.
    Clock::time_point started = Clock::now();
    // In milliseconds, and 0 to begin with, which matches a clock that has only just started.
    std::int64_t lastMillis = 0;
    std::string allDebug;
};
