// The start-up against the local game server, over real sockets.
#include "game/account/Phone.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"

// Runs the game against a test server and checks that player, coins and save outlast restarts,
// lost connections, bad answers and damaged files. A test joins a device folder, a TestServer that
// can be given a Trouble, and an OnlineSession or Phone that plays the game. A second session on
// the same folder is the same device started again, so the folder has to outlive its sessions.
// What has arrived is read from the server's own database through With(), as here, where a player
// without a row for coins counts as 0.
static int CoinsAtServer(TestServer& server) {
    return server.With([&](World& world) {
        const Sql coins("SELECT quantity FROM inventory_items WHERE item = 'Coin' AND player = ?");
        return world.db.Value<int>(coins, OnlineSession::Id()).value_or(0);
    });
}

TEST(Online, IsTheSamePlayerAfterGameAndServerHaveRestarted) {
    TemporaryFolder device, world;
    std::string id;
    // Both folders live outside the loop, while server and session are made anew: run 0 creates
    // the player, run 1 has to find it again.
    for (int run = 0; run < 2; ++run) {
        TestServer server(world.path);
        server.AdvanceClock(48h);
        OnlineSession session(device.path, server.settings);
        session.Wait(0.1f);
        // Looked at before connecting, so in run 1 the id can only come from the device. In run 0
        // the id is still empty, and the text check below holds for any text.
        EXPECT_EQ(session.Find("idButton")->IsActive(), run == 1);
        EXPECT_TRUE(session.TextOf("idButtonText").starts_with(id));
        EXPECT_EQ(session.Connect(), std::vector{ResponseType::Success});
        // The server's clock is 48 hours ahead; asking for more than 47 leaves room for the time
        // the test takes, and still shows that the game follows the server and not the device.
        EXPECT_GT(TimeUtils::GetUtcNow(), TimeUtils::DateTimeToUnixTimestamp(DateTime::UtcNow() + 47h));
        if (run == 0) id = session.Id();
        EXPECT_NE(id, "");
        EXPECT_EQ(session.Id(), id);
        EXPECT_EQ(session.logged.Take(), "");
    }
}

TEST(Online, AServerInTroubleGivesAnOfflineGameAndNoErrorScreen) {
    // No answer, an error status, a body that is not JSON, and JSON of the wrong shape. The last
    // two come with status 200, so the status alone must not pass for a login.
    for (const Trouble& trouble : {Trouble{.times = 99, .gone = true}, Trouble{.times = 99, .status = 503},
                                   Trouble{.times = 99, .status = 200, .body = "<html>"},
                                   Trouble{.times = 99, .status = 200, .body = R"({"data": 5})"}}) {
        TemporaryFolder device;
        TestServer server;
        server.Add(trouble);
        OnlineSession session(device.path, server.settings);
        EXPECT_EQ(session.Connect().front(), ResponseType::Offline) << ToJson(trouble);
        EXPECT_FALSE(session.logged.Take().contains("Error Code Exception")) << ToJson(trouble);
        // Nothing in a broken answer may be kept as the id of a player.
        EXPECT_EQ(LocalSaveData::CachedGmId.Get(), "");
    }
}

TEST(Online, ComesAboutByItselfAfterABadStart) {
    const std::pair<Trouble, ResponseType> starts[] = {
        {{.route = "GET /time/now", .gone = true}, ResponseType::Success},  // the login only waits a moment
        {{.route = "POST /players/login", .times = 3, .status = 503}, ResponseType::Offline}};
    for (const auto& [trouble, first] : starts) {
        SCOPED_TRACE(trouble.route);
        TemporaryFolder device;
        TestServer server;
        server.Add(trouble);
        OnlineSession session(device.path, server.settings);
        EXPECT_EQ(session.Connect().front(), first);
        // The test only lets time pass here: the game has to try again by itself until its latest
        // announcement is a success.
        session.StepUntil([&] { return session.announced.back() == ResponseType::Success; });
    }
}

TEST(Online, WhatTheServerCouldNotTakeReachesItLater) {
    TemporaryFolder device;
    TestServer server;
    // The login itself is left alone, so Connect() succeeds although reading the save and writing
    // the scores both fail three times.
    for (const char* route : {"GET /player-state", "PUT /player-scores"})
        server.Add({.route = route, .times = 3, .status = 503});
    OnlineSession session(device.path, server.settings);
    EXPECT_EQ(session.Connect(), std::vector{ResponseType::Success});
    auto hasServer = [&](Sql rows) {
        return server.With([&](World& world) { return world.db.Value<int>(rows, session.Id()).value_or(0) > 0; });
    };
    // Both rows must appear without any further action of the player.
    session.StepUntil([&] {
        return hasServer("SELECT COUNT(*) FROM player_states WHERE player = ?")
               && hasServer("SELECT COUNT(*) FROM player_scores WHERE player = ?");
    });
}

TEST(Online, CoinsThatAreWonWithoutANetworkAreSentWhenItIsBack) {
    TemporaryFolder device;
    TestServer server;
    OnlineSession session(device.path, server.settings);
    session.Connect();
    auto& network = ServiceManager::Get<ConnectivityService>()->ConnectivityOverrideState;
    // Only the game believes that the network is gone; the server keeps running, so nothing but
    // the game's own waiting holds the coins back.
    network = ConnectivityOverrideStates::OverrideToUnconnected;
    Project().Player->Inventory.Add("Coin", 700);
    session.Wait(1);
    network = ConnectivityOverrideStates::NoOverride;
    // The 700 coins come on top of the 2000 that a new player has.
    session.StepUntil([&] { return CoinsAtServer(server) == 2700; });
}

// After an answer that does not come, the game asks nothing for some seconds.
TEST(Online, ALoginWhoseLastAnswerForContentIsMissingBringsTheSaveAllTheSame) {
    TemporaryFolder device;
    TestServer server;
    server.Add({.route = "GET /contentengine/archives/sponsor-sample", .times = 3, .gone = true});
    OnlineSession session(device.path, server.settings);
    EXPECT_EQ(session.Connect(), std::vector{ResponseType::Success});
    // The request for the save shows that the login went on after the archive had failed.
    EXPECT_TRUE(std::ranges::any_of(server.TakeCalls(), [](const Call& call) {
        return call.Method == "GET" && call.Path().starts_with("/player-state/");
    }));
}

TEST(Online, TheSaveArrivesWhateverStandsBeforeTheServer) {
    // These troubles never wear off, so the game has to get along with them and cannot just
    // outlast them.
    constexpr int always = INT_MAX;
    const Trouble troubles[] = {
        {.times = always, .compressed = true},
        {.times = always, .charset = "utf-8"},
        {.route = "SOCKET", .times = always, .status = 302, .headers = {{"Location", "https://nobody.invalid/"}}},
        {.route = "SOCKET", .dead = true},
        {.route = "GET /time", .dead = true},
    };
    for (const Trouble& trouble : troubles) {
        SCOPED_TRACE(PrintJson(ToJson(trouble)));
        TemporaryFolder device;
        TestServer server;
        server.Add(trouble);
        // Asks for the id anew at each call, since the player may not be known before the login.
        auto save = [&] {
            return server.With([&](World& world) {
                return world.db.Value<std::string>("SELECT data FROM player_states WHERE player = ?", Phone::Id());
            });
        };
        // The levels differ so that the save of the first run cannot pass for that of the second.
        for (int level : {3, 5}) {  // the second run knows the answers of the first
            Phone phone(device, server);
            phone.Until("the login", [&] { return phone.announced.back() == ResponseType::Success; });
            phone.Reach(level);
            phone.Until("the save",
                        [&] { return save().value_or("").contains(fmt::format("\"CurrentLevelIndex\":{}", level)); });
        }
    }
}

TEST(Online, AGameThatEndsDuringItsLoginKeepsThePlayerThatWasStored) {
    TemporaryFolder device;
    TestServer server;
    std::string id;
    // Each answer is held back for a minute, which leaves time to end one game during its login
    // and the next while it asks for its player.
    server.Add({.route = "POST /players", .seconds = 60});
    server.Add({.route = "GET /players", .seconds = 60});
    {
        OnlineSession waitingForLogin(device.path, server.settings);
        waitingForLogin.StepUntil([&] {
            return std::ranges::any_of(server.TakeCalls(), [](auto& call) { return call.Path() == "/players/login"; });
        });
        // The menu must come although the login is still unanswered.
        EXPECT_TRUE(waitingForLogin.ComesTo("MainMenuScene"));
    }
    server.TakeCalls();  // on a slow machine the first game has tried again, and come further
    {
        OnlineSession waitingForPlayer(device.path, server.settings);
        // A path with a player's id in it means that this session has learnt who it is; the id is
        // noted and the game ends before the answer.
        waitingForPlayer.StepUntil([&] {
            return std::ranges::any_of(server.TakeCalls(),
                                       [](auto& call) { return call.Path().starts_with("/players/player-"); });
        });
        id = waitingForPlayer.Id();
    }
    OnlineSession session(device.path, server.settings);
    EXPECT_EQ(session.Connect(), std::vector{ResponseType::Success});
    // The interrupted game must have stored its player already, or this start would have made
    // another one.
    EXPECT_EQ(session.Id(), id);
}

TEST(Online, ALoginThatIsDamagedOrGoneCostsNoCoin) {
    // A file cut to 20 bytes, a missing file, and a folder in its place, which can be neither read
    // nor written as a file.
    const std::function<void(const std::filesystem::path&)> damages[] = {
        [](auto& login) { std::filesystem::resize_file(login, 20); },
        [](auto& login) { std::filesystem::remove(login); },
        [](auto& login) {
            std::filesystem::remove(login);
            std::filesystem::create_directory(login);
        }};
    for (const auto& damage : damages) {
        TemporaryFolder device;
        TestServer server;
        std::string former;
        {
            // The session ends with this block, so that the game is no longer running when its
            // file is damaged.
            OnlineSession session(device.path, server.settings);
            session.Connect();
            former = session.Id();
            Project().Player->Inventory.Add("Coin", 700);
            session.StepUntil([&] { return CoinsAtServer(server) == 2700; });
        }
        damage(device.path + "/player/" + DataStoreManager::FileOf(AuthData::fullName));
        OnlineSession session(device.path, server.settings);
        session.Connect();
        // Without the stored login the game becomes a new player, but the coins come from the save
        // on the device: 2000 + 700.
        EXPECT_NE(session.Id(), former);
        EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), 2700);
        // CoinsAtServer() goes by the current id, so this waits for the new player's coins and not
        // for those of the former one.
        session.StepUntil([&] { return CoinsAtServer(server) == 2700; });
    }
}

TEST(Online, UnlimitedLivesLastAsLongWhateverTheDevicesClockSays) {
    constexpr int won = 1800;
    // The device is a day behind the server in the first round and a year ahead of it in the
    // second.
    for (std::chrono::hours behind : {24h, -24h * 365}) {
        TemporaryFolder device;
        auto left = [] {
            const auto& inventory = Project().Player->Inventory;
            return UnlimitedResourcesHelper::GetInfiniteResourceTimeRemaining(inventory, "InfiniteLives");
        };
        {
            // Won offline, when there is only the device's clock to reckon with.
            OnlineSession offline(device.path, {.offline = true});
            offline.Connect();
            UnlimitedResourcesHelper::AddInfiniteResource(Project().Player->Inventory, "InfiniteLives", won);
            EXPECT_GT(left(), 1700s);
        }
        TestServer server;
        server.AdvanceClock(behind);
        // The first run meets the server's time, the second starts from what the first has stored;
        // neither may count the difference between the clocks.
        for (int run = 0; run < 2; ++run) {
            OnlineSession session(device.path, server.settings);
            session.Connect();
            // Were the end kept by the device's clock, a day's difference would leave nothing and
            // a year's would leave a year too much; the two bounds catch one each. The 100 seconds
            // below 1800 allow for the time the test takes.
            EXPECT_GT(left(), 1700s) << behind.count();
            EXPECT_LE(left(), 1800s) << behind.count();
        }
    }
}

// Fetched in the first run, it is there from the beginning in the second.
TEST(Online, AWrongFileOnTheServerCostsOnlyItself) {
    const std::string picnic = *UnencryptedFileSystem("data/Match/Data/Levels").LoadFile("Picnic.json");
    const std::string level = "archives/SampleLevels/levels/Picnic.json";
    struct Case {
        std::string file, text, complaint;
    };
    // A level with a wrong type, one with an unknown goal, one with an unknown tile, and settings
    // with a number for a list. Each comes with the words that the log must contain.
    for (const auto& [file, text, complaint] :
         {Case{level, R"({"gameplay": 7})", "SampleLevels/Picnic is passed over"},
          {level, Replaced(picnic, "RemoveEntities", "GoalOfNextYear"), "SampleLevels/Picnic is passed over"},
          {level, Replaced(picnic, "BoardTile", "TileOfNextYear"), "SampleLevels/Picnic is passed over"},
          {"settings/qj.piggy-bank-settings-model.v1.json", R"({"Priority": 9, "PiggyBanks": 5})", "PiggyBanks"}}) {
        SCOPED_TRACE(file + " " + text.substr(0, 200));
        TemporaryFolder device, content;
        // A copy, so that the wrong file does not end up in the server's real content.
        std::filesystem::copy("server/content", content.path, std::filesystem::copy_options::recursive);
        const UnencryptedFileSystem files(content.path);
        // Names the pack in the settings, so that the game asks for SampleLevels at all.
        ASSERT_TRUE(files.SaveFile(
            "settings/qj.level-file-override-settings-model.v1.json",
            R"({"Priority": 1, "OtaZipContentFileEntries": [{"OtaZipContentFileName": "SampleLevels"}]})"));
        ASSERT_TRUE(files.SaveFile(file, text));
        TestServer server("", content.path);
        for (bool isFetched : {false, true}) {
            Phone phone(device, server);
            // The settings have to arrive first, as they name the packs whose loading is then
            // waited for.
            phone.Until("the levels", [] {
                const auto& settings = *Project().GlobalRemoteSettingsProvider;
                return !settings.GetDataModelCopy<LevelFileOverrideSettingsModel>().OtaZipContentFileEntries.empty()
                       && LevelServices::Current().levelOverrides->AreAllPacksInitialised();
            });
            EXPECT_EQ(LevelServices::Current().levels.LevelIndex(), 1);
            // The first run only fetches; the second goes on to open level 1 and must reach a
            // playable board in spite of the wrong file.
            if (!isFetched) continue;
            Project().TransitionService->StartTransition({.target = Project().SceneSettings->matchGameScene});
            phone.Until("the board", [&] { return phone.IsSettled(); });
            EXPECT_TRUE(phone.logged.Take().contains(complaint));
        }
    }
}
