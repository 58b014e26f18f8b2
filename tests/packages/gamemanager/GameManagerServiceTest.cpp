#include "packages/gamemanager/GameManagerService.h"

#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/TemporaryFolder.h"
#include "server/NetworkTest.h"

namespace {
using Lines = std::vector<std::string>;

struct Session : NetworkTest, ITimeProvider, IUserIdEventConsumer, IPlayerClient {
    TemporaryFolder folder;
    ConnectivityService connectivity;
    std::optional<GameManagerService> game;
    Lines heard;

    Session() {
        secondsOfFrame = 0.1;
        Start();
    }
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
        heard.clear();
    }
    ResponseType Connect(bool forceOffline = false) { return Await(game->Connect(forceOffline)); }
    Lines Requests() {
        Lines lines;
        for (const Call& call : server->TakeCalls()) lines.push_back(call.Method + " " + call.Url);
        return lines;
    }
    Player PlayerOfGame() {
        return server->With([&](World& world) { return world.players.at(game->Id()); });
    }

    DateTime UtcNow() override { return DateTime::UtcNow(); }
    void OnConnectResult(ResponseType result) { heard.push_back(fmt::format("{}", result)); }
    void OnUserIdChanged(const std::string& id, UserIdEventType type) override {
        heard.push_back(fmt::format("{} {}", type, id));
    }
    Task<> Refresh() override { return Hear("refresh"); }
    void Invalidate() override { heard.push_back("invalidate"); }
    Task<> SwitchPlayer(std::string id) override { return Hear("switch " + id); }
    void Reset(const std::string& id) override { heard.push_back("reset " + id); }
    Task<> Hear(std::string line) {
        heard.push_back(line);
        co_return;
    }
};
}

TEST_F(Session, BeginsWithALoginAndIsRenewedLater) {
    game->RegisterUserIdEventConsumer(this);
    game->RegisterUserIdEventConsumer(this);
    game->PlayerDevicesService.RemoteNotificationsToken = "push-1";
    EXPECT_FALSE(game->Authenticated());
    EXPECT_EQ(Connect(), ResponseType::Success);
    std::string id = game->Id();
    EXPECT_EQ(heard, (Lines{"UserIdCreated " + id, "UserIdUpdated " + id, "refresh", "Success"}));
    EXPECT_EQ(Requests(), (Lines{"POST /players/login", "GET /players/" + id}));
    EXPECT_EQ(PlayerOfGame().deviceToken, "push-1");
    EXPECT_TRUE(game->AuthenticatedAndOnline());

    Start();
    EXPECT_EQ(Connect(true), ResponseType::Offline);  // as each start does
    EXPECT_EQ(game->dataStore.PlayerID, id);
    EXPECT_FALSE(game->AuthenticatedAndOnline());
    game->RegisterUserIdEventConsumer(this);
    game->PlayerDevicesService.PutDeviceNotificationToken("push-2");
    EXPECT_EQ(Requests(), Lines{});
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_EQ(heard, (Lines{"Offline", "UserIdAlreadySet " + id, "UserIdUpdated " + id, "refresh", "Success"}));
    while (PlayerOfGame().deviceToken != "push-2") Frame();
    EXPECT_EQ(Requests(), (Lines{"PUT /session/" + id, "GET /players/" + id, "PUT /devices/" + game->DeviceId()}));
}

TEST_F(Session, GoesOnOfflineWhateverTheServerSays) {
    connectivity.ConnectivityOverrideState = ConnectivityOverrideStates::OverrideToConnected;  // tries at once
    Connect();
    const std::string id = game->Id();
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
        Start();
        server->Add(trouble);
        EXPECT_EQ(Connect(), result);
        EXPECT_TRUE(game->IsOffline());
        EXPECT_EQ(game->dataStore.PlayerID, id);
        EXPECT_EQ(heard.back(), fmt::format("{}", result));
    }
    warnings.clear();
    EXPECT_EQ(Connect(), ResponseType::Success)
        << testing::PrintToString(warnings) << testing::PrintToString(Requests());
    EXPECT_EQ(game->Id(), id);
}

TEST_F(Session, IsRenewedOnceAtATime) {
    Connect();
    server->TakeCalls();
    auto first = game->gmAuth.TriggerReAuth(), second = game->gmAuth.TriggerReAuth();
    EXPECT_EQ(Await(second), ResponseType::Success);
    EXPECT_EQ(Await(first), ResponseType::Success);
    EXPECT_EQ(Requests(), Lines{"PUT /session/" + game->Id()});

    server->With([](World& world) { world.players.begin()->second.sessionToken = "another"; });
    EXPECT_FALSE(Await(game->PlayerService.GetPlayer()).WasError);  // refused, renewed, answered
    EXPECT_EQ(Requests().size(), 3u);
}

TEST_F(Session, PassesToAnotherPlayer) {
    Connect();
    std::string firstId = game->Id(), device = game->DeviceId();
    game->Reset();
    EXPECT_EQ(heard, (Lines{"refresh", "Success", "invalidate", "reset " + firstId}));
    EXPECT_EQ(game->Id(), "");
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_NE(game->Id(), firstId);
    EXPECT_NE(game->DeviceId(), device);

    device = game->DeviceId();
    heard.clear();
    game->RegisterUserIdEventConsumer(this);
    auto session = server->With([&](World& world) { return *world.players.at(firstId).sessions.begin(); });
    std::size_t colon = session.find(':');
    Await(game->SwitchPlayer(firstId, session.substr(0, colon), session.substr(colon + 1)));
    EXPECT_EQ(Lines(heard.begin() + 1, heard.end()),
              (Lines{"UserIdSwitched " + firstId, "invalidate", "UserIdUpdated " + firstId, "refresh", "Success",
                     "switch " + firstId}));
    EXPECT_EQ(game->DeviceId(), device);
    Start();
    EXPECT_EQ(game->Id(), firstId);
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_FALSE(Await(game->PlayerService.AssociatePlayer(firstId, "player-9")).WasError);
    EXPECT_EQ(Await(game->PlayerService.AssociatePlayer(firstId, firstId)).StatusCode, 422);
}

TEST_F(Session, LeavesTheServerAloneWhenTold) {
    game->allowConnect = false;
    EXPECT_EQ(Connect(), ResponseType::Success);
    EXPECT_EQ(Requests(), Lines{});
}

TEST_F(Session, MayEndInTheMiddleOfACall) {
    for (const char* route : {"POST /players/login", "GET /players"}) {
        server->Add({.route = route, .seconds = 100});
        auto connect = game->Connect();
        for (std::string last; !last.starts_with(route); Frame())
            for (auto& line : Requests()) last = line;
        loop.Stop();
        EXPECT_TRUE(connect.IsEnded());
        Start();
    }
}
