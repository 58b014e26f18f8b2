// The order of the start-up, from top to bottom.  A row is {"Name", launch code}, or only one of the two: a code alone
// is also the row's name, and without a code the one before stays in force.  So where a code would be wrong for the
// rows below, it has a row of its own: Code(...), at the place that support knows it by.  What a row does is its body,
// in a file of steps/.  A row without a body is passed over; `./play --check` lists those.
#include "StartupOrder.h"

namespace StartupRows {
using enum LaunchErrorCodes;

// clang-format off
static StartupRow Foundation() {
    return InOrder("Foundation", {
        "IntegratePlugins",
        "FixThrenfoldIssue",
        "CreatePerformanceTunerService",
        "PreCreateCrashLoggingService",
        "CreateAssetManager",
        "AssetBundlePackInitialiser",
        "CreateHttpRequestProvider",
        "InitialiseTrafficMonitorService",
        "InitConnectivityAndTimeService",
        Code(InitConnectivityAndTimeServices),
        SetAppVersion,
        "CreateSignalBus",
        InBackground(CompleteTimeInitialisation),
        SetDebugTimeOffset,
        CreateQualityController,
        "BuildDeviceIdProvider",
        Together("LoadSettings", {
            LoadProjectSettings,
            LoadSceneSettings,
            {"InitSignalBus", DeclareSignals},
            LoadOpeningSequenceSettings,
        }),
        LoadRewardSpritesConfig,
        "CreateUpdateController",  // the pump runs from here
        CreateApplicationControllers,
        "CreateOnScreenConsoleUtils",
        "CreateAndInitAutofillDataProvider",
        "CreatePlayerTargeting",
    });
}

static StartupRow SharedTechServices() {
    return InOrder(CreateSharedTechServices, {
        SetupFirebaseService,
        CreatePerformanceTrackerService,
        "SubscribeOnApplicationLoadingComplete",
        CreateLocalisationManager,
        "TakeStoredLanguage",
        CreateGameIAPService,
        CreateGameManagerService,
        "ConsentManagementServiceIntegrator",
        CreateCustomerSupportService,
        IntegrateRemoteNotificationsService,
        {"CreateHapticFeedbackService", IntegrateAdService},  // shares its code with the ads
        IntegrateContentEngineService,
        IntegrateRemoteSettingsService,
        "CreateMemoryGraphingService",
        "ANRSupervisorServiceIntegrator",
        "AnrWatchdogIntegrator",
        IntegrateDLCService,
        {"CreateLeaderboardsService", IntegrateEventService},  // events get their ranks from it
        IntegrateEventService,
        RegisterEvents,
        IntegrateAdService,
        IntegrateAnalyticsService,
        IntegrateHapticsService,
        IntegrateLocalNotifications,
        CreateGiftService,
        {"RegisterUpdateCallback", LaunchErrorCodes(322)},  // support knows this number, though it has no name
        "InitialiseConsentManagementService",
    });
}

static StartupRow GameServices() {
    return InOrder("GameServices", {
        CreateGlobalRemoteSettingsProvider,
        SetRemoteSettingsService,
        SetupAudioService,
        CreateGameModelProviders,
        "CreateFPSUtils",
        Code(CreateSerializationService),  // it keeps no state
        CreatePlayerStateController,  // with the player, whom many of the rows below are handed
        CreateTransitionServiceProvider,
        Code(CreatePreGameBoostData),  // the boosts and objectives are read together, by ObjectiveTypeLibraryInitialiser
        Code(CreateInGameBoostData),
        {"CreateFtueController", CreateFTUEController},  // the slots of the boosts are empty until those have run
        Code(CreateIAPManager),  // the features make it
        CreateLevelLibrary,
        {"CreateOtaLevelOverrideProvider", CreateOTALevelOverrideProvider},
        CreateLevelConfigProvider,
        "CreateHomeServices",
        CreateThemeManager,
        CreateRecipeController,
        CreateAgeGateService,
        CreateMetaGameHandler,
        "CreateForceUpdateTransitionHandler",
        "FetchRemoteConfig",
        {"CreateGdprService", CreateGDPRService},
        {"CreateGmItemManagerRetriever", CreateGMItemManagerRetriever},
        Code(CreateObjectiveTypeLibrary),
        CreateItemManagerProvider,
        Code(CreateTokenSubObjectiveTypes),
        CreateAdsPlacementService,
        CreatePlayerLivesController,
        Code(CreateTopMenuController),  // it keeps no state
        Code(CreateProgressModelRegistrar),  // the registry fills itself from the table of models
        CreateSessionTracker,
        CreateInputService,
        CreateGestureService,
        CreateEventNotifier,
        CreateTutorialController,
        InBackground(SetupRandomisedNamesConfig),
        CreateTutorialGroupManager,
        SetupTutorialSettings,
        CreateCustomerSupportController,
        SetPlatformAdService,
        CreateAdsFlow,
        CreateGameSettingsDataModelProvider,
        CreateLocalSegmentationService,
        CreateLocalExperimentService,
        CreateDialogueProvider,
        "CreateRateUsProvider",
        CreateRateUsService,
        "AddHomeRewards",
        LinkSocialService,
        CreateMetaRegionsConfig,
        CreatePlayerLeaderboardService,  // by region
        CreateClanLeaderboardService,
        "CreateGiftController",
        CreateRewardManager,  // after the inbox, into which it pays gifts
        Code(CreateClansControllers),  // the chat waits for the save
        "CreateClanBadgesData",
        "CreateCommandService",
        "CreateLocalNotificationServiceInitialiser",
        "CreateAdditionalLocalisationManager",
        "CreateSeasonManager",
        CreateContentManagers,
        "CreateOtaContentManager",
        CreatePurchaseHistoricRecipeController,
        CreateProductPlacementManager,
        SetupDeepLinkingService,
        CreatedCachedAssetCleanupController,
        IntegrateCrashLoggingService,
    });
}

static StartupRow InitialisersAndOfflineConnection() {
    return InOrder("InitialisersAndOfflineConnection", {
        "LogSystemCreation",
        "CreateClanController",
        "CreateProfanityFilterService",
        "InitSwearFiltering",
        "CreateChatService",
        Init("AudioServiceInitialiser", "AudioService"),
        InBackground(Together("Initialisers", {
            Init("ObjectiveTypeLibraryInitialiser", "ObjectiveTypeLibrary"),
            Init("DialogueProviderInitialiser", "DialogueProvider"),
            Init("LocalSegmentationServiceInitialiser", "LocalSegmentationService"),
            Init("AuxiliaryDataInitialiser", "AuxiliaryData"),
        })),
        "CreateContentSystem",
        "AddRecipesToContent",
        "ConnectOffline",
        "ForgetPreferencesOfFormerPlayer",  // of whom a change of account has left, if the game was killed in it
        WaitFor("CompleteTimeInitialisation", WaitForTimeServiceInit),
        SubscribeDefaultSignals,
        InOrder(InitProjectReferences, {"InitProgressModelRegistrar", "InitFtueController"}),
    });
}

// The features hear of a level in this order.
static StartupRow HubFeatures() {
    return InOrder(MetaGameHandlerInitialise, {
        "AddPlayerProfileManager",
        "AddShop",
        QueuedAttemptToFetchAdditionalProducts,
        {"CreateIAPManager", InitIAPManager},
        Code(MetaGameHandlerInitialise),  // again, for those that have no code of their own
        "AddDailyReward",
        "AddEventObjectiveTrackerProvider",
        "FillEventSurroundings",
        "RankPlayersInEvents",
        "SellChainsOfOffers",
        "TellTutorialsOfEvents",
        "AddEventsToHome",
        "AddSalesController",
        {"AddQJEventService", CreateLocalClientEventService},
        Code(MetaGameHandlerInitialise),
        "AddRecipeEventController",
        "AddDailyEventController",
        "AddGameModeController",
        "AddMiniGamesController",
        "AddKitchenCustomizationController",
        "AddXPManager",
        "AddFirstTimePurchaseController",
        "AddPiggyBankEventController",
        "AddWinStreakEventController",
        "AddSideMapEventController",
        {"AddCrossPromoController", InitXPromoService},
        Code(MetaGameHandlerInitialise),
        "AddOffersController",
        "AddPlayOnFeatureController",
        "AddPlayOnMessageController",
        "AddQJNotificationsSettingsProvider",
        "AddWelcomeBackGiftController",
        "AddRewardMultiplierController",
        "InitFeatures",
    });
}

static StartupRow ContentAndPlayerState() {
    return InOrder("ContentAndPlayerState", {
        {"InitContentSystem", PostGameManagerInit},
        "InitConsentService",
        "InitInventory",
        "CreatePaymentLedger",
        InOrder("InitPlayerState", {
            InitPlayerStateController,
            ReadProgressSaveDataFromExternalSource,
            {"CheckForProgressLoss", ReadProgressSaveDataFromExternalSource},  // reading has had finer codes
            HubFeatures(),
            "MetaGameHandlerPostInit",
            "AddLeaderboardsPage",
            "AddClansPage",  // the boards show what clans know of players
            "CreateChatController",
            "CreateOffersProvider",  // a source of offers that the hub lacks is left out of its list
            "AddUserPropertyProviders",  // the last session is reported soon after this
            "AddLinkHandlers",
        }),
        "InitialiseSceneActivityService",
        "InitAdsService",
        "WaitUntilPlayerStateIsAvailable",
        InitPlayerLivesController,
        PrepareAppLifecycleSignals,
    });
}

static StartupRow MainInitialisation() {
    return InOrder("PerformMainInitialisationAsync", {
        Together("DebugServicesAndGameSystems", {
            AddDebugServices,
            InOrder("InitGameSystems", {
                InitSeasonManager,
                Frame(),
                Code(RegisterUpdateCachedCooldownStates),  // each cooldown knows its end
                Frame(),
                FilterEmojis,
            }),
        }),
        Frame(),
        "CreateAutobotController",  // only the debug services know who is a tester
        "StopAttachingSaveGameToCrashReports",
        "InitValidationCriteria",
        InOrder("PerformPostGmSetup", {
            {"InitOtaService", InitOTAService},
            InitLocalNotifications,
            InitCustomerSupportService,
            Frame(),
            RefreshEventPool,
            Frame(),
            CompleteEventServiceInit,
            CreateSamplingRate,
            Frame(),
            WaitFor("Initialisers", WaitUntilSystemsInitialised),
            "WaitForProductsOfStore",
            EnableRegularPurchasingFlow,
            InitLocalExperimentService,
            SetLaunchTime,
            EnableUpdateController,  // the pump runs again
            Frame(),
        }),
        Frame(),
    });
}

static StartupRow AllServices() {
    return InOrder("Services", {
        Foundation(),
        SharedTechServices(),
        GameServices(),
        InitialisersAndOfflineConnection(),

        // From here until EnableUpdateController no service is ticked: nothing may wait for a HandleUpdate.
        "DisableUpdateController",
        ContentAndPlayerState(),
        {"ShouldShowConsentFlow", StartGDPRCheck},
        "CreateDeferredConnector",
        Together("ConsentAndMainInitialisation", {
            InOrder("PerformConsentFlowAndHandleForcedUpdate", {
                "FadeOutLauncherUI",  // these three only if ShouldShowConsentFlow has said so
                "PerformConsentFlow",
                "FadeInLauncherUI",
                "HandleForceUpdate",
            }),
            MainInitialisation(),
        }),

        "PostConsentInitialiseAnalytics",
        "InitialisePredictedSpenderSystem",
        "ReportBenchmark",
        "EndIfUpdateIsRequired",
        Code(PostInitialisation),
        "SetPiiTracking",
        "SetTargetedAdsConsent",
        InOrder("PostGdprInitialiseAsync", {
            "EnterContentRoot",  // must throw when the move is refused; a gate that shows hides the logo
            "ShowLogo",
            InOrder("PostContentRootInitialiseAsync", {
                "ReadLevelLibraryFromContent",
                "SetLevelToPlay",
                "TryCacheDailyAd",
                "UpdateUserProperties",
            }),
        }),
    });
}

static StartupRow FirstScene() {
    return InOrder("FirstScene", {
        "GetStarterScene",  // keeps a starterScene that the command line has set
        "WaitForOtaIfForced",
        "WaitForSplash",
        "StartTransitionToStarterScene",
        "CompleteAdditionalLocalisation",
    });
}

static StartupRow Connection() {
    return InOrder("Connect", {
        "PermitBackgroundDownloads",
        {"ConnectToGm", ConnectToGM},
        Code(LogGMConnectResponse),
        "FetchExchangeRates",
        "StartTestersEvent",
        InOrder("UpdateContent", {UpdateContentEngine, UpdateRemoteSettings}),
        "CachePlayerId",
        "AttachSaveGameToCrashReports",
        "WaitUntilServerMayBeAsked",  // else a late answer to the rows above would cost all that follow
    });
}

// On a slow line the content takes minutes, and the player wants to see his team.
static StartupRow AfterLogin() { return Init("ClanInitialiser", "ClanController", InitClanController); }

static StartupRow PostConnection() {
    return Together("PostConnect", {
        Refresh("ConsentServiceInitialiser", "ConsentService"),
        Refresh("InventoryInitialiser", "Inventory"),
        InOrder("PlayerProgressAndProfile", {
            Refresh("PlayerProgressInitialiser", "PlayerProgress"),
            Refresh("PlayerProfileInitialiser", "PlayerProfile", SyncPlayerProfile),  // the level that it reports is in the save
        }),
        Init("GiftInboxInitialiser", "GiftInbox"),
        Refresh("QjEventServiceInitialiser", "EventServiceInitialisation"),
        Refresh("ModerationServiceInitialiser", "ModerationService"),
        Init("CommandServiceInitialiser", "CommandService"),
    });
}

// Reads everything about the player anew, between two scenes: after a change of account, and after a merge that the
// screens do not show.  Whatever remembers something of the player, and does not follow the save's models by itself, has
// its row here.
static StartupRow Reload() {
    return InOrder("ReloadData", {
        "SwitchContentUser",
        "UpdateRemoteSettings",
        "ForgetPreferencesOfFormerPlayer",
        "ResetTutorials",  // and drop their loaded library
        "ReloadProgress",
        "InventoryInitialiser",
        "ForgetLeaderboards",
        InBackground("ClanInitialiser"),  // it knows from the save whose scores follow
        "SendProfileToLeaderboards",
        "CreateSamplingRate",
        "BeginSessionOfNewPlayer",
        "InitLocalExperimentService",
        "RefreshEventPool",
        "CompleteEventServiceInit",
        "SetLevelToPlay",
        "ForgetLastLevel",
        InBackground("SetTargetedAdsConsent"),  // asks the server for all consents
    });
}

// Only what the editor and its test runs ask for.  There is no player, no consent and no server.
static StartupRow Editor() {
    return InOrder("Editor", {
        "PreCreateCrashLoggingService",
        SetAppVersion,
        CreateQualityController,
        LoadProjectSettings,
        LoadSceneSettings,
        LoadRewardSpritesConfig,
        "CreateSignalBus",
        {"InitSignalBus", DeclareSignals},
        "CreateUpdateController",
        CreateApplicationControllers,
        CreateLocalisationManager,
        IntegrateRemoteSettingsService,
        CreateGlobalRemoteSettingsProvider,
        SetRemoteSettingsService,
        SetupAudioService,
        CreateTransitionServiceProvider,
        CreateInputService,
        CreateGestureService,
        CreateLevelLibrary,
        "ObjectiveTypeLibraryInitialiser",
        "AudioServiceInitialiser",
        "CreateTestRunInventory",
        CreateEventNotifier,
        "CreateTestRunTutorials",
        "OpenLevelEditorScene",
    });
}
// clang-format on
}

const StartupOrder& StartupOrder::Get() {
    using namespace StartupRows;
    static const StartupOrder order = {AllServices(),    FirstScene(), Connection(), AfterLogin(),
                                       PostConnection(), Reload(),     Editor()};
    return order;
}
