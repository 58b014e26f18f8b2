// One player's save on two devices and on the local game server.
#include "game/HastyPlayer.h"
#include "game/OnlineSession.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/menu/HomeServices.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/save/PlayerStateController.h"
#include "game/save/ReloadProgressFlow.h"
#include "game/save/ReloadProgressPopup.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/save/models/player/SaveGameDataModel.h"
#include "packages/FileManagement/CopyAsKilled.h"
#include "server/features/Players.h"

namespace {
// A game with a session at the server, on the save of one folder. The helpers are static because
// they go through the services of the one game that runs.
struct Phone : OnlineSession {
    using OnlineSession::OnlineSession;
    static GMPlayerStateService& Client() { return ServiceManager::Get<GameManagerService>()->PlayerStateService; }
    static int LevelToPlay() { return Project().Player->LevelToPlay(); }
    static bool ShowsReloadPopup() {
        return bool(CurrentScene().PopupManager->CurrentPopup().As<ReloadProgressPopup>());
    }

    // Returns once the level is on the disk, which says nothing of the server. Call Settle
    // afterwards when the upload has to have arrived as well.
    void Reach(int level) {
        Client().WaitForDisk();  // a request during a write would wait for a frame
        Step();
        Project().Player->SetLevelToPlay(level);
        Project().Player->RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        Client().WaitForDisk();
    }
    // Until every upload that was due has been answered.
    void Settle() {
        StepUntil([] { return Made<PlayerStateController>().IsAvailable(); });
        for (int round = 0; round < 2; ++round) {
            Wait(0.1f);
            // The offline load has its turn after the uploads that were queued before it, so its
            // end shows that they are answered. The second round catches an upload that came up
            // during the first.
            Task<PlayerStatePtr> behindUploads = Client().Load(/*forceOffline=*/true);
            StepUntil([&] { return behindUploads.IsEnded(); });
        }
    }
    // The server makes the session before this returns, while the change of player goes on in the
    // task, for which the caller has to step the game.
    Task<> SwitchTo(TestServer& server, const std::string& player) {
        Json session = server.With([&](World& world) { return NewSession(world, player); });
        return ServiceManager::Get<GameManagerService>()->SwitchPlayer(player, session["session-id"],
                                                                       session["session-secret"]);
    }
    void GoOnline() {
        Connect();
        Settle();
    }
};

struct TwoDevices : testing::Test {
    TwoDevices() {
        {
            Phone device(first.path, server.settings);
            device.GoOnline();
            device.Reach(3);
            device.Settle();
        }
        // The block above has ended its game, so the files are at rest when they are copied. Both
        // folders then hold the same player at level 3, the level that the server has too.
        std::filesystem::copy(first.path, second.path, std::filesystem::copy_options::recursive);
    }
    // A whole session on one device: it takes in the server's copy, reaches the level and uploads
    // it. The game is gone when this returns, which a test needs before it can start another.
    void PlayOn(const TemporaryFolder& folder, int level) {
        Phone device(folder.path, server.settings);
        device.GoOnline();
        device.Reach(level);
        device.Settle();
    }
    // Takes the first row, so it suits tests in which the server knows a single player.
    Json ServersCopy() {
        Json copy;
        server.With([&](World& world) {
            copy = ParseJson(world.db.Rows("SELECT data FROM player_states")[0]["data"].get<std::string>());
        });
        return copy;
    }
    // Changes the data alone and leaves the tag and the time of the row as they were. There is no
    // condition, so the rows of all players would be changed.
    void ChangeServersCopy(std::function<void(Json&)> change) {
        Json copy = ServersCopy();
        change(copy);
        server.With([&](World& world) { world.db.Run("UPDATE player_states SET data = ?", PrintJson(copy)); });
    }
    Json ServersLevel() { return ServersCopy()["Data"]["Vantrel.MatchTwoLevelsProgressModel"]["CurrentLevelIndex"]; }

    TestServer server;
    TemporaryFolder first, second;
};
}

TEST_F(TwoDevices, TheOneThatIsBehindIsToldAtHomeAndNeverInALevel) {
    PlayOn(first, 23);  // which has no tutorial, as those are not interrupted
    PlayOn(second, 24);
    // The late answer leaves time to get home and into a level, so the news arrives while the
    // level is open.
    server.Add({.route = "GET /player-state", .seconds = 0.3f});
    Phone device(first.path, server.settings);
    device.StepUntil([&] { return device.game.engine.scenes.ActiveName() == "MainMenuScene"; });
    ASSERT_TRUE(device.ComesTo("MainMenuScene"));
    HastyPlayer hands(device);
    ASSERT_TRUE(hands.EnterLevel());
    device.StepUntil([] { return Phone::LevelToPlay() == 24; });
    device.Wait(3);
    // The 24 of the other device has already been merged here, but a level isn't interrupted for
    // it.
    EXPECT_FALSE(Phone::ShowsReloadPopup());
    EXPECT_TRUE(device.IsSettled());
    Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
    ASSERT_TRUE(device.ComesTo("MainMenuScene"));
    // Back at home the popup has to be there, since its button is what gets pressed.
    device.Press("ReloadProgressButton");
    device.Wait(0.1f);
    device.StepUntil([] { return !Project().TransitionService->IsTransitioning(); });
    device.Settle();
    // LevelToPlay was 24 all along. What has to follow now is the level that is loaded, and the
    // popup may not come a second time.
    EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 24);
    EXPECT_FALSE(Phone::ShowsReloadPopup());
    EXPECT_EQ(device.logged.Take(), "");
}

TEST_F(TwoDevices, TheOneThatComesBackAfterAPauseLooksAtTheServersSave) {
    Json other;
    server.With([&](World& world) { other = world.db.Rows("SELECT data, tag, modified FROM player_states")[0]; });
    // Swaps the server's row with the one in other, so a second call undoes the first. The tag and
    // the time go along with the data, as the row has to look just as it did when it was written.
    auto exchangeServersCopy = [&] {
        server.With([&](World& world) {
            const Json present = world.db.Rows("SELECT data, tag, modified FROM player_states")[0];
            world.db.Run("UPDATE player_states SET data = ?, tag = ?, modified = ?", other["data"].get<std::string>(),
                         other["tag"].get<std::string>(), other["modified"].get<std::string>());
            other = present;
        });
    };
    PlayOn(second, 24);
    // This puts the row of level 3 back, so that the first device starts with nothing to catch up
    // on. The next exchange brings the 24 in while that device is running, as if the other one had
    // just been played.
    exchangeServersCopy();
    Phone device(first.path, server.settings);  // two games can't run in one process
    device.GoOnline();
    exchangeServersCopy();
    auto& network = ServiceManager::Get<ConnectivityService>()->ConnectivityOverrideState;
    network = ConnectivityOverrideStates::OverrideToUnconnected;  // it comes back somewhat later than the player
    // A frame with the pause and one without it make up the return. The network is still cut in
    // both, so the look at the server has to wait until there is a connection.
    for (bool isPaused : {true, false}) {
        device.game.engine.input.isPaused = isPaused;
        device.Step();
    }
    network = ConnectivityOverrideStates::NoOverride;
    device.StepUntil([] { return Phone::LevelToPlay() == 24; });
}

// Who is taken home from it by a change of account, say.
TEST_F(TwoDevices, ALevelThatTheGameCutsShortEndsNoStreak) {
    Phone device(first.path, server.settings);
    device.GoOnline();
    device.Reach(40);
    auto& streak = *Made<MetaGameHandler>().TryGetFeature<WinStreakEventController>();
    device.StepUntil(
        [&] { return streak.GetCurrentWinStreakGroup().has_value(); });  // it comes once in a second of the clock
    // A streak of 2 gives the trip home something to lose. Entering the level and being taken out
    // of it must leave it at 2, with no deduction promised for later.
    streak.ForceState(2);
    ASSERT_TRUE(HastyPlayer(device).EnterLevel());
    const Task<> home = Made<ReloadProgressFlow>().GoHome();
    device.StepUntil([&] { return home.IsEnded(); });
    EXPECT_EQ(streak.GetState(), 2);
    EXPECT_FALSE(Project().Player->Model<WinStreakProgressModel>()->DeductionPromise());
}

TEST_F(TwoDevices, NewsDuringAWinOrBehindAnotherPopupIsToldOnceAndLeadsHome) {
    int level = 3;
    for (bool waitsForWinPopup : {false, true}) {
        PlayOn(second, level += 3);
        // The fetch at the start is refused, so the device plays on with its own level. The news
        // then comes with the load that is asked for during the win.
        server.Add({.route = "GET /player-state", .status = 403});
        Phone device(first.path, server.settings);
        device.GoOnline();
        Project().TransitionService->StartTransition({.target = "Assets/Scenes/MatchGameScene.kavon"});
        ASSERT_TRUE(device.WaitFor([&] { return device.IsSettled(); }));
        device.Scene().ForceLevelWin(1, true);
        // One round asks for the load right after the win, the other once the popup of the win is
        // open, so that the news has to wait behind it.
        if (waitsForWinPopup) ASSERT_TRUE(device.WaitFor([&] { return device.Scene().ShowingLevelCompletePopup; }));
        // Drops what the refused fetch and the start have logged, so that the check at the end
        // sees what came after.
        device.logged.Take();
        (void)Project().Player->ReadProgressSaveDataFromExternalSource(false);
        device.StepUntil([&] { return Phone::LevelToPlay() == level; });

        int answers = 0;
        auto isHome = [&] { return device.game.engine.scenes.ActiveName() == "MainMenuScene"; };
        // Plays a user who answers whatever popup is in front, until he has seen the news and is
        // at home. The limit of 40 rounds ends the loop if one of the two never happens.
        for (int round = 0; round < 40 && (answers == 0 || !isHome()); ++round) {
            device.Wait(0.5f);
            if (Project().TransitionService->IsTransitioning()) {
                device.StepUntil([] { return !Project().TransitionService->IsTransitioning(); });
            } else if (auto popup = CurrentScene().PopupManager->CurrentPopup()) {
                const bool isNews = Phone::ShowsReloadPopup();
                // Counts the rounds that find the news in front. More than 1 would mean that it
                // was told again.
                answers += isNews;
                // A popup gets up to two presses, and is tested before each because the first may
                // have removed it. The news is left with Escape, which has to lead home as well.
                for (int press = 0; press < 2 && popup; ++press) isNews ? popup->Escape() : popup->Close(false);
            }
        }
        device.Wait(0.1f);  // the last answer starts its transition a frame later
        device.StepUntil([] { return !Project().TransitionService->IsTransitioning(); });
        device.Settle();
        EXPECT_EQ(answers, 1);
        EXPECT_TRUE(isHome());
        EXPECT_FALSE(Phone::ShowsReloadPopup());
        EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), level);
        EXPECT_EQ(device.logged.Take(), "");
    }
}

TEST_F(TwoDevices, TheServerCatchesUpWithWhatWasPlayedOffline) {
    {
        Phone offline(first.path, {.offline = true});
        offline.Connect();
        offline.Reach(8);
    }
    // The server still being at 3 shows that the 8 was stored on the device alone.
    EXPECT_EQ(ServersLevel(), 3);
    Phone device(first.path, server.settings);
    device.GoOnline();
    EXPECT_EQ(ServersLevel(), 8);
    // This device was the one ahead, so the merge brings nothing that the player would have to be
    // told.
    EXPECT_FALSE(Phone::ShowsReloadPopup());
    EXPECT_EQ(device.logged.Take(), "");
}

TEST_F(TwoDevices, ALevelWonWhileTheFetchIsUnderWayIsSavedAtOnceAndSurvivesTheMerge) {
    server.TakeCalls();
    server.Add({.route = "GET /player-state", .seconds = 1});
    Phone device(first.path, server.settings);
    // The fetch has been sent here and its answer is held back for a second. The level reached
    // meanwhile is newer than what that answer will bring.
    device.StepUntil(
        [] { return Project().DeferredConnector && Made<PlayerStateController>().State() == BusyState::Loading; });
    device.Wait(0.1f);
    device.Reach(4);
    // The save has to be on the device before the fetch ends. The merge of the server's 3 with
    // this 4 then has to keep the 4 on both sides.
    EXPECT_EQ(Phone::Client().GetLocalData()["Data"]["Vantrel.MatchTwoLevelsProgressModel"]["CurrentLevelIndex"], 4);
    device.GoOnline();
    EXPECT_EQ(Phone::LevelToPlay(), 4);
    EXPECT_EQ(ServersLevel(), 4);
}

// His lives are among the items, which come before the save with the time since when they grow.
TEST_F(TwoDevices, LivesThatWereLostOnTheOtherOneDoNotGrowBackByTheChange) {
    server.AdvanceClock(24h);
    {
        Phone device(second.path, server.settings);
        device.GoOnline();
        // Four of the five lives go, so the server's inventory is awaited at 1.
        Made<PlayerLivesController>().DeductLives(4);
        device.StepUntil([&] {
            return server.With([](World& world) {
                return world.db.Value<int>("SELECT quantity FROM inventory_items WHERE item = 'Heart'") == 1;
            });
        });
        device.Settle();
    }
    server.Add({.route = "GET /player-state", .seconds = 1});
    Phone device(first.path, server.settings);
    // The items arrive at once and the save a second later, so for a while the device has the new
    // number of lives next to its own old time.
    device.StepUntil([] { return Project().Player && Project().Player->Inventory.GetQuantity("Heart") == 1; });
    device.GoOnline();
    // Counted from that old time, a day would have passed and the lives would have grown beyond 1.
    EXPECT_EQ(Made<PlayerLivesController>().Lives(), 1);
}

TEST_F(TwoDevices, LivesThatTheOtherOneLosesMeanwhileWaitForItsSave) {
    server.AdvanceClock(24h);
    Phone device(first.path, server.settings);
    device.GoOnline();
    // Stands for the other device, as a second game can't run beside this one. The version is
    // raised along with the number so that the change counts as a newer inventory.
    server.With([](World& world) {
        world.db.Run("UPDATE inventory_items SET quantity = 1 WHERE item = 'Heart'");
        world.db.Run("UPDATE inventories SET version = version + 1");
    });
    server.Add({.route = "GET /player-state", .seconds = 1});
    ServiceManager::Get<GameManagerService>()->InventoryService.Provider().SendChanges();
    device.StepUntil([] { return Project().Player->Inventory.GetQuantity("Heart") < 5; });
    device.Step();
    // The lower number has set off a load of the save, whose answer is held for a second. Until it
    // comes, the 1 has to stand and nothing may grow.
    EXPECT_EQ(Made<PlayerStateController>().State(), BusyState::Loading);
    EXPECT_EQ(Made<PlayerLivesController>().Lives(), 1);
}

namespace {
struct NamedTrouble {
    const char* name;
    Trouble trouble;
};
// Runs the same test for each trouble listed below, with two devices and a server made afresh for
// each.
struct TroubledServer : TwoDevices, testing::WithParamInterface<NamedTrouble> {};
}

TEST_P(TroubledServer, CostsNoProgressOnEitherSide) {
    const Trouble& trouble = GetParam().trouble;
    PlayOn(second, 5);
    server.Add(trouble);
    // The server has 5 by now and this device has 3. With a failing load it reaches 4 without
    // learning that it is behind.
    PlayOn(first, 4);
    server.With([](World& world) { world.troubles.clear(); });
    // A device that couldn't see the server's copy may not put its own 4 over the 5.
    if (trouble.route.starts_with("GET")) EXPECT_EQ(ServersLevel(), 5);
    Phone device(first.path, server.settings);
    device.GoOnline();
    EXPECT_EQ(ServersLevel(), Phone::LevelToPlay());
    // The further copy wins, which gives 5. With a lost answer the device has loaded the 5 and was
    // then set back to 4 by PlayOn, and that upload may have reached the server, so 4 is right as
    // well.
    EXPECT_GE(Phone::LevelToPlay(), trouble.loseAnswer ? 4 : 5);
}
// Where a trouble has 99 times, a repeated request meets it again, so that trying once more is no
// way out.
INSTANTIATE_TEST_SUITE_P(
    That, TroubledServer,
    testing::Values(
        NamedTrouble{"RefusesLoads", {.route = "GET /player-state", .times = 99, .status = 403}},
        NamedTrouble{"SendsAPage", {.route = "GET /player-state", .times = 99, .status = 200, .body = "<html>"}},
        NamedTrouble{"KnowsNoSave", {.route = "GET /player-state", .times = 99, .status = 404}},
        NamedTrouble{"SendsAnEmptySave", {.route = "GET /player-state", .status = 200, .body = R"({"data":{}})"}},
        NamedTrouble{"RefusesUploads", {.route = "PUT /player-state", .times = 99, .status = 412}},
        NamedTrouble{"LosesAnAnswer", {.route = "PUT /player-state", .loseAnswer = true}}),
    [](const auto& test) { return test.param.name; });

TEST_F(TwoDevices, OnlyASaveWithAnOnlineRequestSinceTheLastOneIsUploaded) {
    Phone device(first.path, server.settings);
    device.GoOnline();
    Player& player = *Project().Player;
    player.SetLevelToPlay(4);
    // This save is for the device alone, so the server stays at 3 although the level is 4.
    player.RequestWriteProgressSaveDataToExternal("a test", {.immediate = true, .forceOfflineSave = true});
    device.Settle();
    EXPECT_EQ(ServersLevel(), 3);
    player.RequestWriteProgressSaveDataToExternal("a test");
    // The online request before it is still waiting for its cooldown when this one saves at once.
    // The one save serves both, and it has to be uploaded for the sake of the first.
    player.RequestWriteProgressSaveDataToExternal("a test", {.immediate = true, .forceOfflineSave = true});
    device.Settle();
    EXPECT_EQ(ServersLevel(), 4);
}

TEST_F(TwoDevices, ACopyFromANewerBuildIsNeverReplacedAndUnknownEntriesTravelOn) {
    ChangeServersCopy([](Json& copy) { copy["Data"]["Vantrel.Future"] = {{"X", 5}}; });
    PlayOn(first, 4);
    EXPECT_EQ(ServersCopy()["Data"]["Vantrel.Future"]["X"], 5);
    // A minimum version of 99 makes the server's copy one that this build doesn't support. The 9
    // reached below must then stay off the server, which keeps its 4.
    ChangeServersCopy(
        [](Json& copy) { copy["Data"]["Vantrel.Core.SaveGameDataModel"]["MinimumSupportedAppVersion"]["Major"] = 99; });
    PlayOn(first, 9);
    EXPECT_EQ(ServersLevel(), 4);
}

TEST_F(TwoDevices, ADamagedEntryOfTheServersCopyIsMendedByTheNextUpload) {
    ChangeServersCopy([](Json& copy) {
        // One damaged entry belongs to a known model and the other to none. The first is written
        // anew from its model, while the null is passed on as it came.
        copy["Data"]["Vantrel.RecipeModel"] = "?";
        copy["Data"]["Vantrel.Future"] = nullptr;
    });
    PlayOn(first, 4);
    EXPECT_EQ(ServersLevel(), 4);
    EXPECT_TRUE(ServersCopy()["Data"]["Vantrel.RecipeModel"].is_object());
    EXPECT_TRUE(ServersCopy()["Data"]["Vantrel.Future"].is_null());
}

TEST_F(TwoDevices, ADamagedSaveIsKeptAsideAndTheServersCopyTakesItsPlace) {
    namespace fs = std::filesystem;
    auto saveFiles = [&] {
        std::vector<fs::path> files;
        for (auto& file : fs::recursive_directory_iterator(first.path))
            if (file.path().string().contains("PlayerStateDataStore")) files.push_back(file.path());
        return files;
    };
    // There must be exactly one such file, or the cut below might hit something other than the
    // save.
    ASSERT_EQ(saveFiles().size(), 1u);
    // The cut damages the save, and the size of 100 is also how the file is recognised at the end,
    // when a new save lies beside it.
    fs::resize_file(saveFiles()[0], 100);
    Phone device(first.path, server.settings);
    device.GoOnline();
    EXPECT_EQ(Phone::LevelToPlay(), 3);
    EXPECT_EQ(ServersLevel(), 3);
    // With its own save unreadable the device started from nothing, so the server's progress is
    // news to the player.
    EXPECT_TRUE(Phone::ShowsReloadPopup());
    EXPECT_TRUE(std::ranges::any_of(saveFiles(), [](auto& file) { return fs::file_size(file) == 100; }));
}

TEST_F(TwoDevices, WhatAFeatureSetsUpOnADeviceWithoutASaveDoesNotBeatTheServersCopy) {
    ChangeServersCopy([](Json& copy) {
        copy["Data"]["Vantrel.KitchenCustomizationModel"].update({{"Cash", 40}, {"LastUpdated", 1}});
    });
    // Cutting the stored saves short makes the device start as one without progress, while the
    // rest of its files stay.
    for (auto& file : std::filesystem::recursive_directory_iterator(first.path))
        if (file.path().string().contains("PlayerStateDataStore")) std::filesystem::resize_file(file, 100);
    server.Add({.route = "GET /player-state", .seconds = 0.3f});
    Phone device(first.path, server.settings);
    // The server's answer is still out, so what the models hold here was set up by the start
    // itself.
    device.StepUntil([] { return Project().Player && Project().Player->Models.HoldsProgress; });
    auto kitchen = [] { return Project().Player->Model<KitchenCustomizationModel>(); };
    ASSERT_NE(kitchen()->Cash, 40);
    // 2 is later than the server's 1, so by time alone this kitchen would win. It has no loaded
    // progress behind it, and the server's 40 has to replace it.
    kitchen()->LastUpdated = 2;
    device.GoOnline();
    EXPECT_EQ(kitchen()->Cash, 40);

    kitchen()->Cash = 41;  // from here on the newer copy wins again
    kitchen()->LastUpdated = 3;
    Task<> load = Project().Player->ReadProgressSaveDataFromExternalSource(false);
    device.StepUntil([&] { return load.IsEnded(); });
    EXPECT_EQ(kitchen()->Cash, 41);
}

// Home gives the season's look before the server has answered, and the list of tasks may open by itself.
TEST_F(TwoDevices, WhatHomeDoesByItselfUndoesNothingThatTheOtherDeviceHasEarned) {
    constexpr auto mixer = "Premium_GoldenMixer", seasonsLook = "Farmhouse_Stove";
    auto kitchen = [] { return KitchenCustomizationController::Find(); };
    // Completes the first task on offer. Each costs 1 of the cash, so two of them take the 9 down
    // to 7.
    auto buy = [&] { kitchen()->CompleteTask(kitchen()->GetAvailableTasks().front()); };
    {
        Phone device(first.path, server.settings);
        device.GoOnline();
        KitchenJumps(*kitchen()).SetCash(9);
        device.Reach(20);
        device.Settle();
    }
    // The second device gets to level 20 before the mixer and the two tasks are bought, so its
    // save knows nothing of them.
    PlayOn(second, 20);
    {
        Phone device(first.path, server.settings);
        device.GoOnline();
        kitchen()->UnlockOption(mixer);
        buy();
        buy();
        device.Reach(20);
        device.Settle();
    }
    const Json bought = ServersCopy()["Data"]["Vantrel.KitchenCustomizationModel"]["CompletedTasksIds"];
    // The second device goes first, as it is the one whose save lacks the purchases. The first
    // then has to find them still in place after the other's upload.
    for (const TemporaryFolder* folder : {&second, &first}) {
        server.Add({.route = "GET /player-state", .seconds = 0.3f});
        Phone device(folder->path, server.settings);
        ASSERT_TRUE(device.ComesTo("MainMenuScene"));
        // Done before the late answer is in. These changes are made to a kitchen that may be out
        // of date, and they must not make it win over the purchases on the server.
        kitchen()->UnlockOption(seasonsLook);
        for (const auto& task : kitchen()->GetAvailableTasks()) kitchen()->MarkTaskAsSeenAsAvailable(task.TaskId);
        device.GoOnline();
        device.Reach(21);
        device.Settle();
        EXPECT_TRUE(kitchen()->HasOptionUnlocked(mixer));
        EXPECT_TRUE(kitchen()->HasOptionUnlocked(seasonsLook));
        EXPECT_EQ(kitchen()->GetCompletedTasksIds().size(), 2u);
        EXPECT_EQ(ServersCopy()["Data"]["Vantrel.KitchenCustomizationModel"]["CompletedTasksIds"], bought);
        EXPECT_EQ(kitchen()->GetCurrentCash(), 7);
    }
}

TEST_F(TwoDevices, AQuitWhileAnAnswerIsAwaitedCostsNothing) {
    int level = 3;
    for (const char* route : {"GET /player-state", "PUT /player-state"}) {
        {
            Phone device(first.path, server.settings);
            device.GoOnline();
            server.TakeCalls();
            server.Add({.route = route, .seconds = 1});
            (void)Project().Player->ReadProgressSaveDataFromExternalSource(false);
            device.Reach(++level);
            // Waits until the server has received the call, whose answer takes a second. The quit
            // below then falls into that time.
            device.StepUntil([&] {
                return std::ranges::any_of(server.TakeCalls(), [&](const Call& call) {
                    return (call.Method + " " + call.Url).starts_with(route);
                });
            });
            Project().Player->SetLevelToPlay(++level);
            // This request isn't immediate, so the level is still parked when the game quits and
            // has to be written by the quit.
            Project().Player->RequestWriteProgressSaveDataToExternal("a test");
            device.game.engine.Quit();
        }
        // Started offline, so the last level has to come from the device itself.
        Phone device(first.path, {.offline = true});
        device.Connect();
        EXPECT_EQ(Phone::LevelToPlay(), level) << route;
    }
}

TEST_F(TwoDevices, LoadsAndKillsAroundAChangeOfPlayerNeverMixTheTwo) {
    TemporaryFolder strangers, killed;
    std::string stranger;
    {
        Phone device(strangers.path, server.settings);
        device.GoOnline();
        // The stranger's 2 is below the first player's 3. Since a merge keeps the further level, a
        // 3 at the end would show that the two were mixed.
        device.Reach(2);
        device.Settle();
        stranger = Phone::Id();
    }
    auto load = [] { return Project().Player->ReadProgressSaveDataFromExternalSource(false); };
    {
        Phone device(first.path, server.settings);
        device.GoOnline();
        server.Add({.route = "GET /player-state", .seconds = 0.5f});
        // One load waits for its late answer and another behind it when the change of player
        // begins.
        Task<> underWay = load(), waiting = load();
        Task<> change = device.SwitchTo(server, stranger);
        // Finish sees what the change has stored so far onto the disk, and the copy is then a
        // device killed in the midst of the change.
        ServiceManager::Get<GameManagerService>()->persistentDataStore.Finish();
        CopyAsKilled(first.path, killed.path);
        device.StepUntil([&] { return change.IsEnded() && waiting.IsEnded(); });
        // A load after the change belongs to the stranger and has to leave him at his own level.
        Task<> after = load();
        device.StepUntil([&] { return after.IsEnded(); });
        device.Settle();
        EXPECT_EQ(Phone::LevelToPlay(), 2);
    }
    // The killed copy has to come up wholly as the stranger, in name and in level.
    Phone device(killed.path, server.settings);
    device.GoOnline();
    EXPECT_EQ(Phone::Id(), stranger);
    EXPECT_EQ(Phone::LevelToPlay(), 2);
}

TEST_F(TwoDevices, ALoadFromBeforeAChangeOfPlayerDoesNotReplaceTheChosenProgress) {
    Phone device(first.path, server.settings);
    device.GoOnline();
    GetRemotePlayerStateResult chosen;
    chosen.data = ParseJson(R"({"Data":{"Vantrel.MatchTwoLevelsProgressModel":{"CurrentLevelIndex":20}}})");
    server.Add({.route = "GET /player-state", .seconds = 0.2f});
    // Its answer, 0.2 seconds late, belongs to the state before the switch and arrives when the
    // chosen progress is already in place.
    Task<> before = Project().Player->ReadProgressSaveDataFromExternalSource(false);
    Phone::Client().SwitchPlayerWithRemoteState(chosen);
    Task<> after = Project().Player->ReadProgressSaveDataFromExternalSource(true);
    // Both loads have to end, as the level could still change while one of them is out.
    device.StepUntil([&] { return before.IsEnded() && after.IsEnded(); });
    EXPECT_EQ(Phone::LevelToPlay(), 20);
}
