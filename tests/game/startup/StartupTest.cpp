// The start-up as a player meets it: from the launcher to the first scene, or to the error screen.
#include "game/RunningGame.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/startup/launcher/LaunchError.h"
#include "packages/ANRSupervisor/AnrWatchdogService.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/Localisation/LocalisationManager.h"

namespace {
// The function is taken by value because a coroutine keeps its parameters in its own frame; a
// reference could be dead by the time the body runs.
Task<> AsTask(std::function<void()> body) { co_return body(); }

// The surroundings are the first base, so they are there before the bot makes its game and go
// after it.
struct Launch : GameSurroundings, Bot {
    explicit Launch(GameSetup setup = {}) : Bot(std::move(setup), false) {}

    // Has to be called before the routine reaches the row. A name that is not in the map is added
    // without complaint, so a misspelt row replaces nothing.
    void Replace(const std::string& row, std::function<void()> body) {
        game.Initialization().bodies[row] = [body](Startup&) { return AsTask(body); };
    }
    std::string CodeOfErrorScreen() {  // as a tap copies it
        // The copied text reads like "Error Code: 142 Version: 1.32.0 User ID: p1". Split at
        // spaces, its word at index 2 is the code, and at() throws if the text is shorter.
        Press("CopyErrorCode");
        return Split(game.engine.device.Clipboard(), " ").at(2);
    }
};

// The shipped data with one file replaced, or deleted where there is no text for it.
struct DataWith : TemporaryFolder {
    // Works on a full copy, so the shipped data stays as it is. A test has to declare this before
    // its Launch, so that the folder outlasts the game that reads it.
    DataWith(const std::string& file, const char* text) {
        std::filesystem::copy("data", path, std::filesystem::copy_options::recursive);
        std::filesystem::remove(path + "/" + file);
        if (text) (void)UnencryptedFileSystem(path).SaveFile(file, text);
    }
};
}

TEST(Startup, HasARowForEveryBody) {
    Launch launch;
    EXPECT_EQ(launch.game.Initialization().BodiesWithoutRow(), std::vector<std::string>());
    // Puts a body under a name that no row has, which the list then has to report.
    launch.Replace("CreateRewardManger", [] {});
    EXPECT_EQ(launch.game.Initialization().BodiesWithoutRow(), std::vector<std::string>{"CreateRewardManger"});
}

TEST(Startup, TheLogoAppearsOnceAndNoLetterVanishesAgain) {
    Launch launch;
    launch.game.Start();
    bool wasSeen = false;
    for (int frame = 0; frame < 75; ++frame) {
        launch.game.engine.Step();
        Ref<SceneObject> letter = launch.game.engine.Root().Find("letter0");
        // Seen means more than being in the tree: the letter is active, its parent is not fully
        // transparent, and it has grown past half its size.
        bool isSeen = letter && letter->IsActive() && letter->Parent()->alpha > 0 && letter->scale > 0.5f;
        // Fails only where a letter seen in one frame is not seen in the next; not having appeared
        // yet is fine.
        EXPECT_TRUE(isSeen || !wasSeen) << "frame " << frame;
        wasSeen = isSeen;
    }
    // Holds the state of the last frame, so the letter has to be there at the end and not just at
    // some time.
    EXPECT_TRUE(wasSeen);
}

TEST(Startup, AStepThatThrowsShowsItsCodeAndEndsTheRoutine) {
    // Each row gets a game of its own, since a throw ends the routine. A step without a code of
    // its own shows another one, as the remarks in the table say.
    for (auto [row, code] : {std::pair("InitConnectivityAndTimeService", "1000"),  // its code comes after it
                             {"CreateHapticFeedbackService", "314"},
                             {"InitialiseConsentManagementService", "322"},
                             {"CreateGlobalRemoteSettingsProvider", "105"},
                             {"CreateSeasonManager", "157"},  // it has none of its own
                             {"SetPlatformAdService", "144"},
                             {"CheckForProgressLoss", "1154002"},
                             {"CreateIAPManager", "1060"},
                             {"AddDailyReward", "1154003"},  // after it
                             {"AddCrossPromoController", "1110"},
                             {"AddOffersController", "1154003"},
                             {"CompleteTimeInitialisation", "1050"},
                             {"LocalSegmentationServiceInitialiser", "1220"},
                             {"EnterContentRoot", "1500"}}) {
        Launch launch;
        launch.Replace(row, [] { throw std::runtime_error("broken"); });
        launch.game.Start();
        EXPECT_EQ(launch.CodeOfErrorScreen(), code) << row;
        // Two more seconds show that the routine has really ended: otherwise it could still move
        // on to the first scene behind the error.
        launch.Wait(2);
        EXPECT_EQ(launch.game.engine.scenes.ActiveName(), "LauncherScene") << row;
        // Compares the whole log, so a second report of the same fault would fail the test too.
        EXPECT_EQ(
            launch.logged.Take(),
            fmt::format("the start-up: broken\nLauncherScene {} Error Code Exception: the start-up: broken *** \n",
                        code));
    }
}

TEST(Startup, AFaultWhileTheSaveIsReadShowsTheStepOfItsReading) {
    TemporaryFolder folder;
    {
        // The first game writes a save and ends with its block, so that the second has one to read
        // from the same folder.
        Launch first({.player = folder.path + "/player"});
        first.game.StartServices();
        bool isOnDisk = false;
        Project().Player->RequestWriteProgressSaveDataToExternal(
            "a test", {.immediate = true, .whenOnDisk = [&] { isOnDisk = true; }});
        // Without this wait the game could end before the save is on disk, and the next one would
        // have nothing to read.
        first.StepUntil([&] { return isOnDisk; });
    }
    Launch launch({.player = folder.path + "/player"});
    // The handler is added in a step of the start-up and throws when the data of the player is
    // set, so the fault strikes in the middle of the reading and not in a step of its own.
    launch.Replace("InitConsentService", [&] {
        Made<GameDataModelProvider>().OnGameDataModelSetEvent.Add(&launch,
                                                                  [](auto) { throw std::runtime_error("broken"); });
    });
    launch.game.Start();
    EXPECT_EQ(launch.CodeOfErrorScreen(), "1154001008");
}

TEST(Startup, AReportedHangIsNoFailure) {
    Launch launch;
    // Even at the fatal level this message must not bring up the error screen; the start goes on
    // to the main menu.
    launch.Replace("LogSystemCreation", [] { Log(LogLevel::Fatal, AnrWatchdogService::hangMessage); });
    launch.game.Start();
    EXPECT_TRUE(launch.ComesTo("MainMenuScene"));
    EXPECT_EQ(launch.logged.Take(), std::string(AnrWatchdogService::hangMessage) + "\n");
}

TEST(Startup, ABrokenFileShowsTheErrorScreen) {
    // A null text deletes the file. The others are cut short, like "{", or are sound JSON of the
    // wrong kind, like "[1]" and "7".
    for (auto [file, text, code] :
         {std::tuple<const char*, const char*, const char*>("Settings/SceneSettings.json", "{", "173"),
          {"Settings/ProjectSettings.json", nullptr, "173"},
          {"Settings/RewardSpriteConfig.json", "[1]", "174"},
          {"Match/Data/LevelLibrary.json", nullptr, "130"},
          {"ObjectiveTypes.json", "7", "1220"}}) {
        DataWith data(file, text);
        Launch launch({.data = data.path});
        launch.game.Start();
        EXPECT_EQ(launch.CodeOfErrorScreen(), code) << file;
        // The log has to name the file that is at fault: for Settings/SceneSettings.json it looks
        // for SceneSettings.
        EXPECT_TRUE(launch.logged.Take().contains(std::filesystem::path(file).stem().string())) << file;
    }
}

TEST(Startup, ABrokenFileOfRandomNamesHoldsNobodyUp) {
    DataWith data("MetaGameConfigs/RandomisedNamesConfig.json", "{");
    Launch launch({.data = data.path});
    launch.game.Start();
    EXPECT_TRUE(launch.ComesTo("MainMenuScene"));
    // The fault is still logged, with the file's name first, though the start goes on.
    EXPECT_TRUE(launch.logged.Take().starts_with("MetaGameConfigs/RandomisedNamesConfig.json: "));
}

TEST(Startup, ALevelThatCannotBeReadLeavesThePlayerTheOneBeforeIt) {
    DataWith data("Match/Data/Levels/Salad.json", "{");
    Launch launch({.data = data.path});
    // Puts the player on level 2 during the start-up, in place of the step's usual work.
    launch.Replace("ReadLevelLibraryFromContent", [] { Project().Player->SetLevelToPlay(2); });
    launch.game.Start();
    EXPECT_TRUE(launch.ComesTo("MainMenuScene"));
    EXPECT_TRUE(launch.logged.Take().contains("Salad"));
    launch.Press("PlayButton");
    launch.Press("LevelSelectPlayButton");
    // The level opened by the two buttons comes to rest, so the player can play on although Salad
    // could not be read.
    EXPECT_TRUE(launch.WaitFor([&] { return launch.IsSettled(); }));
}

TEST(Startup, TheErrorScreenStaysWhenTheFirstSceneCannotBeLoaded) {
    // Two ways to fail at the very end: the scene's file is missing, or the prefab of the
    // transitions holds just a bare service.
    for (auto [file, text] : {std::pair<const char*, const char*>("Assets/Scenes/MainMenuScene.xml", nullptr),
                              {"Prefabs/Transitions.xml", "<TransitionService/>"}}) {
        DataWith data(file, text);
        Launch launch({.data = data.path});
        launch.game.Start();
        launch.Wait(3);
        // Press throws when the button does not come, so this checks that the error screen is
        // still up after three seconds.
        EXPECT_NO_THROW(launch.Press("CopyErrorCode")) << file;
    }
}

TEST(Startup, GoesOnWithoutALauncherWhoseFileIsBroken) {
    // The first text is cut off in the middle of a tag; the second is well-formed XML, but no
    // scene as the game expects it.
    for (const char* text : {"<Object", "<LauncherSceneController/>"}) {
        DataWith data("Assets/Scenes/LauncherScene.xml", text);
        Launch launch({.data = data.path});
        launch.game.Start();
        EXPECT_TRUE(launch.ComesTo("MainMenuScene")) << text;
    }
}

TEST(Startup, AKeyFileThatCannotBeReadIsTheErrorScreenAndNoNewKey) {
    TemporaryFolder folder;
    const std::string key = folder.path + "/player.key";
    // A link to itself is there but cannot be opened, whatever rights the user has. That tells a
    // key that cannot be read from one that is missing.
    std::filesystem::create_symlink(key, key);
    Launch launch({.player = folder.path + "/player"});
    launch.game.Start();
    EXPECT_EQ(launch.CodeOfErrorScreen(), "1000");
    // Does not follow the link, so it would turn false if a new key file had taken its place.
    EXPECT_TRUE(std::filesystem::is_symlink(key));
}

TEST(Startup, AnExceptionThatIsOnlyLoggedShowsTheCodeOfItsMomentUntilTheFirstSceneComes) {
    Launch launch;
    // Guard catches the exception and logs it, so the step itself ends well and the routine goes
    // on behind the error screen.
    launch.Replace("CreateAndInitAutofillDataProvider",
                   [] { Guard("commands", [] { throw std::runtime_error("none"); }); });
    launch.game.Start();
    // Has to be read before the main menu comes, because the error screen goes away with it.
    EXPECT_EQ(launch.CodeOfErrorScreen(), "103");
    EXPECT_TRUE(launch.ComesTo("MainMenuScene"));
    EXPECT_TRUE(launch.WaitFor([&] { return !launch.Find("errorView"); }));
}

TEST(Startup, TheErrorScreenLeadsToSupportAndOut) {
    Launch launch({.locales = {"pt-BR"}});
    // Set before Start, so the error screen finds the user's ID for its text.
    LocalSaveData::CachedGmId.Set("p1");
    launch.Replace("CreateThemeManager", [] { throw std::runtime_error("broken"); });
    std::string opened;
    launch.game.engine.addressOpened.Add(&launch, [&opened](const std::string& address) { opened = address; });
    launch.game.Start();
    launch.Press("ContactSupport");
    EXPECT_EQ(opened, "https://www.brevlin.test/support?l=pt");
    // Asking for support also copies the whole text of the error, while the button below copies
    // just the ID.
    EXPECT_EQ(launch.game.engine.device.Clipboard(), "Error Code: 142 Version: 1.32.0 User ID: p1");
    launch.Press("CopyUserID");
    EXPECT_EQ(launch.game.engine.device.Clipboard(), "p1");
    launch.Press("CloseGame");
    EXPECT_TRUE(launch.game.engine.input.quits);
}

TEST(Startup, TheErrorIsReadableWithoutTexts) {
    DataWith data("Database/mtf_en.json", "{");
    Launch launch({.data = data.path, .locales = {"en"}});
    // Made directly, without starting the game. The English texts come from the code itself, since
    // the database cannot be read, and the empty user ID turns into None.
    LaunchError error(7, "1.32.0", "", "https://support/");
    EXPECT_EQ(error.closeGame, "Close the game");
    EXPECT_TRUE(error.message.ends_with("mention error code 7. (Tap to copy error code)"));
    EXPECT_TRUE(error.copyString.ends_with(" User ID: None"));
    EXPECT_TRUE(launch.logged.Take().contains("Malformed data"));
}

TEST(Startup, NoServiceIsTickedWhileThePlayerIsLoaded) {
    struct Ticks : IService {
        int count = 0;
        void HandleUpdate(float) override { ++count; }
    } ticks;
    Launch launch;
    ServiceManager::Add(ticks);
    // Two different values, so the comparison below fails if either step has not run.
    int before = -1, after = -2;
    launch.Replace("InitConsentService", [&] { before = ticks.count; });
    // Both steps note the same counter, frames apart: if a tick got through in between, the two
    // numbers would differ.
    launch.Replace("InitLocalExperimentService", [&] { after = ticks.count; });  // several frames later
    launch.game.StartServices();
    EXPECT_EQ(before, after);
    // Shows that the service is ticked later on; without it the test would also pass if ticks
    // never reached it.
    EXPECT_GT(ticks.count, after);
}

TEST(Startup, AMinimumVersionAboveOursLeadsToTheUpdatePopupAndNowhereElse) {
    // The version that the game reports is 1.32.0, so 1.33 is above it.
    DataWith data("MetaGameConfigs/LocalConfig.json", R"({"GooglePlay_MinimumRequiredVersion": "1.33"})");
    Launch launch({.data = data.path});
    launch.Replace("ShouldShowConsentFlow", [&] { launch.game.engine.hasWindow = true; });  // or the scene quits
    launch.game.Start();
    // Waits for the code itself, since the scene may come some frames after it.
    EXPECT_TRUE(launch.WaitFor([&] { return launch.game.Initialization().launchCodeHandler.ShownCode() == 1290; }));
    launch.Wait(1);
    EXPECT_EQ(launch.game.engine.scenes.ActiveName(), "ForceUpdateScene");
    EXPECT_TRUE(launch.Find("ForceUpdatePopup"));
    EXPECT_FALSE(launch.Find("logoArt"));
    EXPECT_EQ(launch.logged.Take(), "");
}

TEST(Startup, TheFirstSceneWaitsForTheConnectionOnlyWhenForcedTo) {
    for (bool isForced : {false, true}) {
        DataWith data("MetaGameConfigs/LocalConfig.json", isForced ? R"({"force_wait_for_ota": true})" : "{}");
        Launch launch({.data = data.path});
        TaskSource<> catalogue;
        int connections = 0;
        // Set directly and not with Replace, because the step has to return a task that stays open
        // until the test finishes it.
        launch.game.Initialization().bodies["UpdateContentEngine"] = [&](Startup&) {
            return ++connections, catalogue.task;
        };
        launch.game.Start();
        EXPECT_TRUE(launch.WaitFor([&] { return connections > 0; }));
        // Three seconds with the connection held open: unforced, the game is in the main menu by
        // then; forced, it still stands in the launcher.
        launch.Wait(3);
        EXPECT_TRUE(Project().DeferredConnector->IsConnectionInProgress());
        EXPECT_EQ(launch.game.engine.scenes.ActiveName(), isForced ? "LauncherScene" : "MainMenuScene");
        catalogue.Finish();
        EXPECT_TRUE(launch.ComesTo("MainMenuScene"));
        // Finishing late must not make the game connect a second time.
        EXPECT_EQ(connections, 1);
    }
}

TEST(Startup, TheEndOfTheConnectionIsAnnouncedOnceWhateverFails) {
    // Each row names the step that breaks, what the diary then holds, and a part of the log. Gifts
    // are fetched only in the last case, where the broken step does not stop the others, and clans
    // in none.
    for (auto [row, heard, logged] :
         {std::tuple("ConnectToGm", "NetworkError;", "broken"),
          {"UpdateRemoteSettings", "Offline;", "broken"},
          {"InventoryInitialiser", "gifts;Offline;", "has failed with exception `broken`"}}) {
        Launch launch;
        std::string diary;
        launch.Replace(row, [] { throw std::runtime_error("broken"); });
        launch.Replace("GiftInboxInitialiser", [&] { diary += "gifts;"; });
        launch.Replace("ClanInitialiser", [&] { diary += "clans without a login;"; });
        // The services come first, since the connector has to exist before the test can listen to
        // it. Start then goes on from there.
        launch.game.StartServices();
        Project().DeferredConnector->OnDeferredConnectionCompleted.Add(
            &launch, [&diary](ResponseType response) { diary += fmt::format("{};", response); });
        launch.game.Start();
        EXPECT_TRUE(launch.ComesTo("MainMenuScene"));
        launch.Wait(0.2f);
        EXPECT_FALSE(Project().DeferredConnector->IsConnectionInProgress());
        // Equality also proves that it is announced once: a second call would add another word to
        // the diary.
        EXPECT_EQ(diary, heard);
        EXPECT_TRUE(launch.logged.Take().contains(logged)) << row;
    }
}

TEST(Startup, AGameCanEndAtAnyFrameAndTheNextOneStarts) {
    TemporaryFolder folder;
    // The games share one folder, so each start meets whatever the one before it left when it was
    // cut off. At 60 frames a second, 88 frames are about 1.47 seconds.
    for (int frames : {0, 1, 2, 3, 4, 6, 9, 14, 88, 95}) {
        Launch launch({.player = folder.path + "/player"});
        launch.game.Start();
        launch.Wait(float(frames) / 60);
        EXPECT_EQ(launch.logged.Take(), "") << frames;
    }
}

TEST(Startup, LoadingTheLauncherAgainAsksForANewGame) {
    Bot bot;
    (void)bot.game.engine.scenes.Load("Assets/Scenes/LauncherScene.kavon");
    EXPECT_TRUE(bot.WaitFor([&] { return bot.game.engine.input.quits; }));
    // Quitting alone is what the button to close the game does; this flag is what asks for a new
    // one.
    EXPECT_TRUE(bot.game.engine.restarts);
}
