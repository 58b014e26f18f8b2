// The player, and the save on the device and on the server.
#include "game/content/QJContentSystem.h"
#include "game/framework/application/UpdateController.h"
#include "game/home/popups/FullDiskNotice.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"
#include "game/save/EndSessionStore.h"
#include "game/save/PlayerInventory.h"
#include "game/save/PlayerStateController.h"
#include "game/save/ProgressLossCheck.h"
#include "game/save/ReloadProgressFlow.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "game/startup/StartupOrder.h"
#include "game/startup/routine/DeferredConnector.h"
#include "game/startup/routine/InitializationController.h"
#include "packages/ConnectivityService/Retry.h"
#include "packages/gamemanager/GameManagerService.h"

namespace {
// The other player's kitchen may need packs that this device lacks.
bool GoThroughContentRoot(SceneTransition transition) {
    QJContentSystem& content = *Project().ContentSystem;
    // While the gate is active the transition is dropped and the caller gets false. The iterator
    // is left as it was, since the reset comes after this check.
    if (content.ContentGatingSystem.GateIsActive()) return false;
    content.ContentNavigationService.ResetIterator();
    return content.SceneTransitionHandler.StartTransitionToScene(std::move(transition));
}

// Where the server could not give or take its copy, a later load fetches and merges it, and has ours uploaded.
void RepeatFailedExchanges(GMPlayerStateService& server, Retry& load) {
    // An expected error is no reason to try again. A get without an error does not end the retry
    // either; that is left to the put, since our copy still has to be uploaded.
    server.OnGet.Add(&load, [&load](bool wasError, bool isExpected) {
        if (wasError && !isExpected) load.Failed();
    });
    // Each put settles the matter one way or the other: success ends the retry, an error counts as
    // one more failure.
    server.OnPut.Add(&load, [&load](bool wasError) { load.EndedWith(!wasError); });
}

// Looks once a frame and has no time limit, so a save that never becomes available holds up the
// caller for good. The Ref is taken by value, because the coroutine goes on after the caller's
// argument is gone.
Task<> UntilSaveIsAvailable(Ref<PlayerStateController> save) {
    while (!save->IsAvailable()) co_await NextFrame();
}
}

STARTUP_STEP(CreateGameModelProviders) {
    // Made first, as the tracker here and the controller, inventory and player in the next step
    // all work on this one registry.
    auto& models = startup.Make<GameDataModelProvider>();
    // Before any feature hears of a load, since it may choose by these rules, and the save may be another player's.
    models.OnNewDataModelsSet.Add(Project().PlayerTargeting.Get(), &PlayerTargeting::Shutdown);
    startup.Make<PurchaseHistoryTracker>(models);
}

STARTUP_STEP(CreatePlayerStateController) {
    auto& models = startup.Get<GameDataModelProvider>();
    auto& controller = startup.Make<PlayerStateController>(startup.Get<GameManagerService>().PlayerStateService, models,
                                                           *Project().CurrentAppVersion);
    // The function itself is handed over, not its result, so the controller can ask about the
    // login at any later moment.
    controller.isConnecting = IsLoginUnderWay;
    controller.FollowApplication(*Project().UpdateController);
    controller.OnSaveEnded.Add(&startup.Make<FullDiskNotice>(startup.Get<UnencryptedFileSystem>()),
                               &FullDiskNotice::OnSaveEnded);

    // A reload runs its own order of steps under guard, then leaves through the content root. That
    // second function returns false while the gate is active, so the flow has to cope with a
    // transition that does not start.
    auto& reload = startup.Make<ReloadProgressFlow>(
        [] { return Project().InitializationController->RunGuarded(&StartupOrder::Get().reload); },
        GoThroughContentRoot);
    // A level counts as being played while its scene controller exists, or while a tutorial is
    // playing. The tutorials may be missing, hence the test before the call.
    reload.isPlaying = [] {
        const LevelServices& level = LevelServices::Current();
        return level.matchGame.MatchGameSceneController || (level.tutorials && level.tutorials->IsPlaying());
    };
    controller.OnReloadRequired.Add(&reload, &ReloadProgressFlow::Start);

    auto& inventory = startup.Make<PlayerInventory>(models);
    // Lets the inventory find out whether the loaded models are this player's, without knowing the
    // controller. The controller is captured by reference and has to outlive it.
    inventory.isSaveOfSamePlayer = [&controller] { return controller.AreModelsThisPlayers(); };
    auto& endSession =
        startup.Make<EndSessionStore>(startup.Get<UnencryptedFileSystem>(), startup.Get<EncryptedFileSystem>());
    auto& player = startup.Make<Player>(models, inventory, controller, endSession);
    Project().Player = &player;
    // The pauses between attempts start at 30 seconds and go no higher than 900. Each attempt
    // passes false, so that data already on the device does not keep it from asking the server.
    RepeatFailedExchanges(startup.Get<GameManagerService>().PlayerStateService,
                          startup.Make<Retry>(
                              &startup.Get<ConnectivityService>(),
                              [&player] { (void)player.ReadProgressSaveDataFromExternalSource(false); },
                              Retry::Pause{.firstSeconds = 30, .longestSeconds = 900}));
}

STARTUP_STEP(InitProgressModelRegistrar) { startup.Get<GameDataModelProvider>().RegisterDefaultModels(); }

STARTUP_TASK(InitPlayerStateController) {
    return startup.Get<PlayerStateController>().Initialise(&Project().InitializationController->launchCodeHandler);
}

STARTUP_TASK(ReadProgressSaveDataFromExternalSource) {
    // With true, data that is already there is enough and the server is not waited for, which
    // keeps a start without a connection short.
    return Project().Player->ReadProgressSaveDataFromExternalSource(/*skipRemoteLoadingIfDataAlreadyAvailable=*/true);
}

STARTUP_STEP(CheckForProgressLoss) { ProgressMarks::Of(startup.Get<GameDataModelProvider>()).CheckForProgressLoss(); }

STARTUP_TASK(WaitUntilPlayerStateIsAvailable) { return UntilSaveIsAvailable(&startup.Get<PlayerStateController>()); }

STARTUP_TASK(PlayerProgressInitialiser) {
    co_await UntilSaveIsAvailable(&startup.Get<PlayerStateController>());
    // The write is requested before the read that follows, so the progress of this device is on
    // its way to the offline save before the server's copy is fetched. Without the wait above
    // there would be no save to write.
    Project().Player->RequestWriteProgressSaveDataToExternal("PlayerProgressInitialiser",
                                                             {.immediate = true, .forceOfflineSave = true});
    co_await Project().Player->ReadProgressSaveDataFromExternalSource(false);
}

// ---- The reload ----

// The device's copy is enough for the home screen.  What the server adds may come later.
STARTUP_TASK(ReloadProgress) {
    LevelServices::Current().lives->ResetLifeDeductionPromises();  // a level that was cut short costs no life,
    LevelServices::Current().metaGame->LevelCutShort();            // and ends no streak
    constexpr double secondsForServer = 5;
    Player& player = *Project().Player;
    // Loads twice: first with what the device has, so that the models are filled whatever the
    // connection does, then from the server.
    co_await player.ReadProgressSaveDataFromExternalSource(/*skipRemoteLoadingIfDataAlreadyAvailable=*/true);
    // An answer after 3 seconds lets the reload go on after 3; one that would take 8 lets it go on
    // after 5.
    co_await EndsWithin(player.ReadProgressSaveDataFromExternalSource(false), secondsForServer);
}

// The star step at home reads these same levels, so without this it would still see the level
// played before the reload.
STARTUP_STEP(ForgetLastLevel) {
    LevelServices::Current().levels.LastMainLevel = {};
    LevelServices::Current().levels.LastPlayedLevelNumStarsWon = 0;
}
