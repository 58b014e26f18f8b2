/*
 * Tests how the game gets, renews, keeps and changes its player's session with the server. The
 * fixture puts itself in as clock, id listener and player client and writes what it is told into
 * one list, so that the order of events can be compared as text. Requests seen by the test server
 * are compared in the same way. Start replaces the game while the folder and the server stay, so
 * whatever it still knows afterwards came from the disk. Many tests add a trouble at the server or
 * on the disk, connect, and then check that the player is still the same.
 */
#include "packages/gamemanager/GameManagerService.h"

#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"
#include "server/features/Players.h"

#include <sys/inotify.h>

namespace {
using Lines = std::vector<std::string>;

struct Session : NetworkTest, ITimeProvider, IUserIdEventConsumer, IPlayerClient {
    TemporaryFolder folder;
    ConnectivityService connectivity{ReachabilityFor(server->settings)};
    std::optional<GameManagerService> game;
    Lines heard;

    Session() {
        secondsOfFrame = 0.1;
        Start();
    }
    // The new game knows none of the old one's listeners, so they are set again and the list is
    // emptied. The id listener is left out: a test that wants those lines registers it itself.
    void Start() {  // the game, anew on this device
        game.emplace(GameManagerService::Surroundings{.config = {.GameCode = "qj", .ClientVersion = "1.2.3"},
                                                      .baseDomain = server->domain,
                                                      .connectivityService = &connectivity,
                                                      .timeService = this,
                                                      .requestProvider = &*provider,
                                                      .fileSystem = UnencryptedFileSystem(folder.path),
                                                      .encryptedFileSystem = {folder.path, "pass phrase"}});
        game->OnConnectResult.Add(this, &Session::OnConnectResult);
        game->playerClients = {this};
        game->playerLinks.clear();
        heard.clear();
    }
    ResponseType Connect(bool forceOffline = false) { return Await(game->Connect(forceOffline)); }
    // Takes the calls away from the server, so the next use gives only newer ones. A line reads
    // like "PUT /session/" and the player's id.
    Lines Requests() {
        Lines lines;
        for (const Call& call : server->TakeCalls()) lines.push_back(call.Method + " " + call.Url);
        return lines;
    }
    // Looks up the device of whoever is the game's player at that moment, and is empty if no token
    // is found.
    std::optional<std::string> PushTokenAtServer() {
        return server->With([&](World& world) {
            return world.db.Value<std::string>("SELECT push_token FROM devices WHERE player = ?", game->Id());
        });
    }
    // The session is made directly in the server's world, so the switch is tested without a login
    // request before it.
    Task<> SwitchTo(const std::string& player) {
        Json session = server->With([&](World& world) { return NewSession(world, player); });
        return game->SwitchPlayer(player, session["session-id"], session["session-secret"]);
    }
    // Tests call this again later and count on getting the same id.
    std::string OtherPlayer() { return server->With(SamplePlayers)[0]; }

    DateTime UtcNow() override { return DateTime::UtcNow(); }
    void OnConnectResult(ResponseType result) { heard.push_back(fmt::format("{}", result)); }
    void OnUserIdChanged(const std::string& id, UserIdEventType type) override {
        heard.push_back(fmt::format("{} {}", type, id));
    }
    Task<> Refresh() override { return Hear("refresh"); }
    void Invalidate() override { heard.push_back("invalidate"); }
    Task<> SwitchPlayer(std::string id) override { return Hear("switch " + id); }
    void Reset(const std::string& id) override { heard.push_back("reset " + id); }
    // Takes the text by value, so the coroutine has its own copy however long it lives.
    Task<> Hear(std::string line) {
        heard.push_back(line);
        co_return;
    }
};
}

TEST_F(Session, BeginsWithALoginAndIsRenewedLater) {
    game->RegisterUserIdEventConsumer(this);
    // Registered twice on purpose: each event must still be heard once.
    game->RegisterUserIdEventConsumer(this);
    // Set before there is a session. It reaches the server with the login, as the two requests
    // below include none for the device.
    game->PlayerDevicesService.RemoteNotificationsToken = "push-1";
    EXPECT_FALSE(game->Authenticated());
    EXPECT_EQ(Connect(), ResponseType::Success);
    std::string id = game->Id();
    EXPECT_EQ(heard, (Lines{"UserIdCreated " + id, "UserIdUpdated " + id, "refresh", "Success"}));
    EXPECT_EQ(Requests(), (Lines{"POST /players/login", "GET /players/" + id}));
    EXPECT_EQ(PushTokenAtServer(), "push-1");
    EXPECT_TRUE(game->AuthenticatedAndOnline());

    Start();
    // Without a connection the id is known from the disk, but the game does not count as online.
    EXPECT_EQ(Connect(true), ResponseType::Offline);  // as each start does
    EXPECT_EQ(game->dataStore.PlayerID, id);
    EXPECT_FALSE(game->AuthenticatedAndOnline());
    game->RegisterUserIdEventConsumer(this);
    // No request may go out while offline; the token waits and is sent after the next connect, as
    // the last of the three requests.
    game->PlayerDevicesService.PutDeviceNotificationToken("push-2");
    EXPECT_EQ(Requests(), Lines{});
    EXPECT_EQ(Connect(), ResponseType::Success);
    // Registering now, with an id known, tells it at once as UserIdAlreadySet, and that falls
    // between the two connects.
    EXPECT_EQ(heard, (Lines{"Offline", "UserIdAlreadySet " + id, "UserIdUpdated " + id, "refresh", "Success"}));
    while (PushTokenAtServer() != "push-2") Frame();
    EXPECT_EQ(Requests(), (Lines{"PUT /session/" + id, "GET /players/" + id, "PUT /devices/" + game->DeviceId()}));
}

TEST_F(Session, GoesOnOfflineWhateverTheServerSays) {
    connectivity.ConnectivityOverrideState = ConnectivityOverrideStates::OverrideToConnected;  // tries at once
    Connect();
    const std::string id = game->Id();
    // A trouble can hold for several requests in a row, so that repeated tries meet it too: a 500
    // for the player is given three times.
    struct Case {
        Trouble trouble;
        ResponseType result;
    } cases[] = {
        {{.route = "PUT /session", .times = 2, .status = 401}, ResponseType::Offline},
        {{.route = "PUT /session", .status = 410}, ResponseType::OfflinePlayerDeleted},
        {{.route = "PUT /session", .times = 3, .cut = true}, ResponseType::Offline},
        {{.route = "PUT /session", .status = 200, .body = "{}"}, ResponseType::Offline},  // no session in it
        {{.route = "PUT /session", .status = 200, .body = "{\"links"}, ResponseType::Offline},
        {{.route = "GET /players", .times = 3, .status = 500}, ResponseType::Offline},
        {{.route = "GET /players", .status = 200, .body = "{}"}, ResponseType::Offline},
    };
    for (auto& [trouble, result] : cases) {
        SCOPED_TRACE(ToJson(trouble).dump());
        // Each case begins with a restart from the same stored login, so none depends on how the
        // one before it ended.
        Start();
        server->Add(trouble);
        EXPECT_EQ(Connect(), result);
        EXPECT_TRUE(game->IsOffline());
        // The id must outlive every failure, even the 410 that says the player was deleted.
        EXPECT_EQ(game->dataStore.PlayerID, id);
        EXPECT_EQ(heard.back(), fmt::format("{}", result));
    }
    // Keeps the output of a failure here to the warnings of this last connect, which meets no
    // trouble and must succeed without a restart.
    warnings.clear();
    EXPECT_EQ(Connect(), ResponseType::Success)
        << testing::PrintToString(warnings) << testing::PrintToString(Requests());
    EXPECT_EQ(game->Id(), id);
}

TEST_F(Session, IsRenewedOnceAtATime) {
    Connect();
    server->TakeCalls();
    // Both are begun before either is awaited, and the second is awaited first: they must share
    // one request and both get its result.
    auto first = game->gmAuth.TriggerReAuth(), second = game->gmAuth.TriggerReAuth();
    EXPECT_EQ(Await(second), ResponseType::Success);
    EXPECT_EQ(Await(first), ResponseType::Success);
    EXPECT_EQ(Requests(), Lines{"PUT /session/" + game->Id()});

    // After two hours the server no longer accepts the session. The renewal is made to take 2
    // seconds, so that both calls are refused while it is still under way.
    server->AdvanceClock(2h);
    server->Add({.route = "PUT /session", .seconds = 2});
    const std::vector calls = {game->PlayerService.GetPlayer(), game->PlayerService.GetPlayer()};
    for (const auto& call : calls) EXPECT_FALSE(Await(call).WasError);  // refused, renewed, answered
    // Two refused calls, one renewal and the two calls repeated make 2 + 1 + 2 = 5. A renewal for
    // each call would make 6.
    EXPECT_EQ(Requests().size(), 5u);
}

TEST_F(Session, PassesToAnotherPlayer) {
    Connect();
    std::string firstId = game->Id(), device = game->DeviceId();
    // The id listener is not registered yet, so only the client's lines appear, and the reset
    // names the player who is left.
    game->Reset();
    EXPECT_EQ(heard, (Lines{"refresh", "Success", "invalidate", "reset " + firstId}));
    EXPECT_EQ(game->Id(), "");
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_NE(game->Id(), firstId);
    // A reset gives up the device id along with the player, whereas the switch below keeps it.
    EXPECT_NE(game->DeviceId(), device);

    device = game->DeviceId();
    heard.clear();
    game->RegisterUserIdEventConsumer(this);
    Await(SwitchTo(firstId));
    // The first line is skipped, as it comes from registering and names the player before the
    // switch.
    EXPECT_EQ(Lines(heard.begin() + 1, heard.end()),
              (Lines{"UserIdSwitched " + firstId, "invalidate", "UserIdUpdated " + firstId, "refresh", "Success",
                     "switch " + firstId}));
    EXPECT_EQ(game->DeviceId(), device);
    // The switched player must have reached the disk: the id is there before any connect.
    Start();
    EXPECT_EQ(game->Id(), firstId);
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_FALSE(Await(game->PlayerService.AssociatePlayer(firstId, "player-9")).WasError);
    EXPECT_EQ(Await(game->PlayerService.AssociatePlayer(firstId, firstId)).StatusCode, 422);
}

TEST_F(Session, EndsUpWithOnePlayerWhenTheFirstAnswerIsLost) {
    // The request arrives but its answer does not, so the game has to ask again. Both logins must
    // lead to one player, whose id is then the only one fetched.
    server->Add({.route = "POST /players/login", .loseAnswer = true});
    EXPECT_EQ(Connect(), ResponseType::Success);
    std::string id = game->Id();
    EXPECT_EQ(Requests(), (Lines{"POST /players/login", "POST /players/login", "GET /players/" + id}));
    Start();
    server->Add({.route = "PUT /session", .loseAnswer = true});
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_EQ(game->Id(), id);
}

// Watches the folder for deletions during a switch. Replacing a file by renaming another over it
// raises no such event, while deleting the old login first would, and a kill in between would then
// lose the player.
TEST_F(Session, HasALoginOnTheDiskThroughoutASwitch) {
    Connect();
    // Lets earlier writes finish before the watch begins, so that they cannot be taken for the
    // work of the switch.
    game->persistentDataStore.Finish();
    int watcher = inotify_init1(IN_NONBLOCK);
    ASSERT_GE(inotify_add_watch(watcher, (folder.path + "/Datastores").c_str(), IN_DELETE), 0);
    Await(SwitchTo(OtherPlayer()));
    char deletions[4096];
    // The watcher does not block, so with no event waiting, read fails and gives -1.
    EXPECT_LT(read(watcher, deletions, sizeof deletions), 0);
    close(watcher);
}

// Six cases: a connect is caught at its login, its renewal or its fetch of the player, and the
// player is then reset or switched. The late answer must not bring the old one back.
TEST_F(Session, DropsTheAnswersForAPlayerWhoIsGone) {
    for (bool isSwitch : {false, true})
        for (std::string route : {"POST /players/login", "PUT /session", "GET /players"}) {
            SCOPED_TRACE(route + (isSwitch ? ", switch" : ", reset"));
            game->Reset();
            // A renewal needs a stored login, so one is made first; the other two routes start
            // without a player.
            if (route == "PUT /session") Connect();
            // A placeholder that the connect clears on its way, which is how the loop below knows
            // how far it has come.
            game->dataStore.Player = PlayerModel();
            auto connect = game->Connect();
            while (route == "GET /players" && game->dataStore.Player) Frame();  // until it has asked for the player
            if (isSwitch)
                Await(SwitchTo(OtherPlayer()));
            else
                game->Reset();
            // The overtaken connect ends as offline even if the switch has meanwhile brought the
            // game online.
            EXPECT_EQ(Await(connect), ResponseType::Offline);
            EXPECT_EQ(game->AuthenticatedAndOnline(), isSwitch);
            // The restart checks the disk too: the other player's login after a switch, and none
            // after a reset.
            Start();
            EXPECT_EQ(game->Id(), isSwitch ? OtherPlayer() : "");
            EXPECT_EQ(Connect(), ResponseType::Success);
        }
}

TEST_F(Session, StaysOfflineWhileItsLoginCannotBeRead) {
    const std::string file = folder.path + "/" + DataStoreManager::FileOf(AuthData::fullName);
    std::filesystem::create_directories(folder.path + "/Datastores");
    // A link to itself is a file that is there but cannot be read, which is not the same as having
    // none. Taking it for a missing login would ask the server for a new player, so no request may
    // go out.
    std::filesystem::create_symlink(file, file);
    Start();
    EXPECT_EQ(Connect(), ResponseType::Offline);
    EXPECT_EQ(Requests(), Lines{});
}

// Whoever is told the id moves the player's things into its folder.
TEST_F(Session, TellsAnIdOnlyOnceTheLoginIsOnTheDisk) {
    // Opens the stores afresh from the folder at the moment it is told, so it sees what is on the
    // disk and not what the game has in memory.
    struct : IUserIdEventConsumer {
        void OnUserIdChanged(const std::string& id, UserIdEventType) override {
            DataStoreManager stores(UnencryptedFileSystem(path), {path, "pass phrase"});
            EXPECT_EQ(stores.RegisterDeviceStorage<AuthData>()->PlayerID, id);
            ++times;
        }
        std::string path;
        int times = 0;
    } owner;
    owner.path = folder.path;
    game->RegisterUserIdEventConsumer(&owner);
    const std::string stores = folder.path + "/Datastores";
    std::filesystem::remove_all(stores);
    std::filesystem::create_symlink(stores, stores);  // nothing can be written
    EXPECT_EQ(Connect(), ResponseType::Offline);
    // When the login could not be written, the game must have no id and must have told nobody.
    EXPECT_EQ(std::pair(game->Id(), owner.times), std::pair(std::string(), 0));
    std::filesystem::remove(stores);
    // Kept from the failed connect: the next login has to name the same device.
    const std::string device = game->DeviceId();
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_EQ(game->DeviceId(), device);  // so it is the same player
    EXPECT_GT(owner.times, 0);
}

// With connecting switched off, Connect reports success without a single request.
TEST_F(Session, LeavesTheServerAloneWhenTold) {
    game->allowConnect = false;
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_EQ(Requests(), Lines{});
}

TEST_F(Session, MayEndInTheMiddleOfACall) {
    for (const char* route : {"POST /players/login", "GET /players"}) {
        // An answer that takes 100 seconds keeps the connect waiting at this request when the loop
        // is stopped.
        server->Add({.route = route, .seconds = 100});
        auto connect = game->Connect();
        // Runs frames until the newest request seen is the wanted one. For the second route the
        // login has to be passed first.
        for (std::string last; !last.starts_with(route); Frame())
            for (auto& line : Requests()) last = line;
        loop.Stop();
        EXPECT_TRUE(connect.IsEnded());
        Start();
    }
}
