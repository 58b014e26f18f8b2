// The player's files, the server's clock, the client of the game server, and the login.
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/application/AppVersion.h"
#include "game/framework/assets/DataLoaderUtils.h"
#include "game/platform/notifications/NotificationPreference.h"
#include "game/startup/StartupOrder.h"
#include "game/startup/routine/InitializationController.h"
#include "game/startup/routine/Relogin.h"
#include "packages/BuildManager/Settings.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"
#include "packages/CommunicationServices/UserAgent.h"
#include "packages/ConsentManagement/ConsentManagementService.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/gamemanager/GmBaseUrl.h"

// Builds the chain that leads to a login: HTTP provider, file systems, connectivity, time, game
// manager and deferred connector. Each link takes references or pointers to those before it, so
// the steps have to run in that order. The game manager first connects offline, which gives an id
// without waiting for the server, and the connector later runs the online login as an order of
// steps of its own. The cached player id ties the parts together: it tells whether the preferences
// on the device belong to the present player. This code goes into both the time service and the
// game manager, which have to agree on it.
static constexpr auto clientGameCode = "qj";

static GMConfig GMConfigurationQJ(const LocalisationManager& localisation) {
    // Any store other than Google Play counts as Amazon. The language is read once, here, so the
    // localisation must have chosen it before.
    return {.GameCode = clientGameCode,
            .DefaultLanguage = localisation.CurrentLanguage().ServerCode(),
            .Vendor = Build::Data().StoreVendor == StoreVendor::GooglePlay ? VendorType::Android : VendorType::Amazon,
            .ClientVersion = Project().CurrentAppVersion->LeanVersion(),
            .Scale = "x2"};
}

static EncryptedFileSystem FilesOfPlayer(const GameSetup& setup) {
    // A setup with a shared save gets plain files; any other gets files under a pass phrase that
    // AppSettings works out from the folder and the setup's phrase. Changing either of these
    // changes what the existing files are read with.
    if (!setup.sharedSave.empty()) return EncryptedFileSystem::Plain(setup.player);
    return {setup.player, AppSettings{.dataFolder = setup.player, .passPhrase = setup.passPhrase}.PassPhrase()};
}

STARTUP_STEP(CreateHttpRequestProvider) {
    // The text is shared by the whole program, so it is set before the provider is made. Version
    // 1.2.3 gives "Brevlin/1.2.3".
    UserAgent::text = "Brevlin/" + Build::Data().ApplicationVersion;
    startup.Make<KavonHttpRequestProvider>(startup.setup.network);
}

STARTUP_STEP(InitConnectivityAndTimeService) {
    const GameSetup& setup = startup.setup;
    // Both file systems work on the player's folder and are fetched by their type in later steps,
    // so a file has to be read through the same one that wrote it.
    auto& encryptedFiles = startup.Make<EncryptedFileSystem>(FilesOfPlayer(setup));
    auto& files = startup.Make<UnencryptedFileSystem>(setup.player);
    startup.MakeService<DataLoaderUtils::DocumentsFolder>(setup.player.string());
    auto& connectivity =
        startup.MakeService<ConnectivityService>(files, encryptedFiles, ReachabilityFor(setup.network));
    // The connectivity service and the request provider are handed over as pointers, so both must
    // outlive the time service.
    auto& time = startup.MakeService<TimeService>(TimeService::Surroundings{
        .connectivityService = &connectivity,
        .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
        .gameManagerGameCode = clientGameCode,
        .baseDomain = GmBaseUrl::Domain(),
        .fileSystem = files,
        .encryptedFileSystem = encryptedFiles,
        .applicationFocusChanged = AppLifecycle::GetInstance().OnApplicationFocusStateChanged});
    // A window that is closed does not lose the focus before.
    AppLifecycle::GetInstance().OnApplicationWillQuit.Add(&time, &TimeService::SaveSessionEnd);
    if (!AreTestersToolsAllowed()) time.timeOffsetHandler.Clear();  // AddDebugServices gives a tester's back
    // A clock from the setup goes before the time service. The service is made all the same,
    // because the game manager needs it.
    Project().GameTime.provider = setup.clock ? setup.clock : &time;
}

STARTUP_TASK(CompleteTimeInitialisation) { return startup.Get<TimeService>().CompleteInitialisation(); }

STARTUP_STEP(CreateGameManagerService) {
    startup.MakeService<GameManagerService>(
        GameManagerService::Surroundings{.config = GMConfigurationQJ(startup.Get<LocalisationManager>()),
                                         .baseDomain = GmBaseUrl::Domain(),
                                         .connectivityService = &startup.Get<ConnectivityService>(),
                                         .timeService = &startup.Get<TimeService>(),
                                         .requestProvider = &startup.Get<KavonHttpRequestProvider>(),
                                         .fileSystem = startup.Get<UnencryptedFileSystem>(),
                                         .encryptedFileSystem = startup.Get<EncryptedFileSystem>()});
}

STARTUP_TASK(ConnectOffline) { (void)co_await startup.Get<GameManagerService>().Connect(/*forceOfflineMode=*/true); }

// The preferences of this device belong to the player whose id is cached.  What he hears and feels is the device's own.
STARTUP_STEP(ForgetPreferencesOfFormerPlayer) {
    using namespace LocalSaveData;
    const std::string id = startup.Get<GameManagerService>().Id();
    // Nothing is cleared without two known ids that differ. Cached "A" and present "A" return
    // here, as does an empty cache on a first start; cached "A" and present "B" go on.
    if (id.empty() || CachedGmId.Get().empty() || id == CachedGmId.Get()) return;
    // These are read into locals before the clearing, which would take them along with the former
    // player's data.
    const bool music = IsMusicMuted(), sounds = IsSFXMuted(), voices = IsVOMuted(), haptics = IsHapticsMuted();
    const bool hasNoNotifications = NotificationsOff.Get();
    const std::string device = AnalyticsDeviceId.Get();
    ClearLocalSaveData();
    // Set after the clearing, so that the next run of this step finds the two ids equal and leaves
    // the new player's preferences alone.
    CachedGmId.Set(id);
    SetMuteMusic(music);
    SetMuteSFX(sounds);
    SetMuteVO(voices);
    SetHapticsMuted(haptics);
    NotificationsOff.Set(hasNoNotifications);
    AnalyticsDeviceId.Set(device);
    SaveToDisk();
    startup.Get<ConsentManagementService>().Reset();  // if the game was killed before it heard of the change
}

// ---- The login, after the first scene has loaded ----

STARTUP_STEP(CreateDeferredConnector) {
    // Both functions keep their own Ref to the controller, and look up their order of steps when
    // they are called, not now.
    Ref<InitializationController> controller = Project().InitializationController;
    auto& connector = startup.Make<DeferredConnector>(
        [controller] { return controller->Run(&StartupOrder::Get().connect); },
        [controller] { return controller->Run(&StartupOrder::Get().postConnect); }, controller->benchmarker);
    startup.Make<Relogin>(connector, startup.Get<GameManagerService>(), startup.Get<ConnectivityService>());
    Project().DeferredConnector = &connector;
}

STARTUP_TASK(ConnectToGm) {
    const ResponseType response = co_await startup.Get<GameManagerService>().Connect();
    // Stored before the next steps start, so that they and the connector see the outcome, a
    // failure included.
    startup.Get<DeferredConnector>().response = response;
    // The steps after the login are started but not awaited: this task ends while they may still
    // be running.
    if (response == ResponseType::Success)
        (void)Project().InitializationController->Run(&StartupOrder::Get().afterLogin);
}

STARTUP_TASK(WaitUntilServerMayBeAsked) {
    // Without a login or a connection there is nothing to wait for, and the task ends at once.
    if (startup.Get<GameManagerService>().AuthenticatedAndReachable())
        co_await startup.Get<ConnectivityService>().UntilMayAsk();
}

STARTUP_STEP(CachePlayerId) {
    std::string id = startup.Get<GameManagerService>().Id();
    // An empty id never replaces a cached one, and an unchanged id costs no write to the disk.
    if (id.empty() || id == LocalSaveData::CachedGmId.Get()) return;
    LocalSaveData::CachedGmId.Set(id);
    LocalSaveData::SaveToDisk();
}
