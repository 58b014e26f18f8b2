/*
 * Tests the server through real sockets and the game's own providers: calls that meet trouble, a
 * websocket that is spoken to while it opens, and a restart on the same folder. LogIn goes through
 * the provider, while Players looks straight into the server's world, so a test can tell what was
 * done from what was answered. The last two tests need no provider: one damages the remembered
 * ports, the other feeds raw bytes to RequestReader.
 */
#include "packages/CommunicationServices/WebsocketClient/DovrinWebSocketProvider.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"

namespace {
struct ServerOverSockets : NetworkTest {
    HttpResponse LogIn(const std::string& host = "api") {
        return Await(provider->SendRequest({.Body = R"({"game-code": "qj"})",
                                            .Method = "POST",
                                            .Url = "https://" + host + ".brevlin.test/players/login"}));
    }
    // LogIn names no device, so each login that is carried out adds one player; sample players are
    // left out.
    int Players() {
        return *server->With(
            [](World& world) { return world.db.Value<int>("SELECT sum(NOT is_sample) FROM players"); });
    }
};
}

TEST_F(ServerOverSockets, AppliesACallOrNotAsItsTroubleSays) {
    // Status 0 means that no answer came. With one new player beside it, the server did the work
    // and just the answer was lost, which a game can't tell from a call that never arrived.
    struct Case {
        Trouble trouble;
        int status, newPlayers;
    } cases[] = {
        {{.times = 0}, 200, 1},       {{.status = 503}, 503, 0}, {{.gone = true}, 0, 0},
        {{.loseAnswer = true}, 0, 1}, {{.cut = true}, 0, 1},     {{.status = 504, .loseAnswer = true}, 504, 1},
    };
    for (auto& [trouble, status, newPlayers] : cases) {
        SCOPED_TRACE(PrintJson(ToJson(trouble)));
        ASSERT_TRUE(LogIn().Success());  // the trouble meets a connection that is used again
        // Counted after the login above, so its player isn't taken for one of the troubled call.
        int before = Players();
        server->Add(trouble);
        EXPECT_EQ(LogIn().ResultCode, status);
        EXPECT_EQ(Players() - before, newPlayers);
    }
}

static Answer WelcomeAtOnce(World& world, const Call& call) {
    // Written within the call that opens the socket, so the message may be there before the game
    // is ready to receive it.
    world.letters.push_back({call.Url, "welcome"});
    return {204};
}

TEST_F(ServerOverSockets, LosesNothingThatIsSaidWhileAWebsocketOpens) {
    const ServerFeature welcome = {.name = "welcome", .routes = {{"SOCKET /welcome", &WelcomeAtOnce, Access::Anyone}}};
    ServerFeatures features = AllServerFeatures();
    // The list holds a pointer, so `welcome` must outlive the server, which is declared after it.
    features.push_back(&welcome);
    GameServer welcoming({.features = features});
    DovrinWebSocketProvider sockets(welcoming.settings);
    const auto socket = sockets.Connect("wss://ws.brevlin.test/welcome");
    std::string text;
    while (!socket->TryReceive(text)) Frame();
    EXPECT_EQ(text, "welcome");
}

TEST_F(ServerOverSockets, IsFoundAndTrustedAsBeforeAfterARestart) {
    TemporaryFolder folder;
    server.emplace(folder.path);
    provider.emplace(server->settings);
    EXPECT_TRUE(LogIn("cdn").Success());
    // The provider keeps its old settings this time, so the login succeeds only if the new server
    // has the same ports and is still trusted.
    server.emplace(folder.path);
    EXPECT_TRUE(LogIn().Success());
    // One player from before the restart and one from after it.
    EXPECT_EQ(Players(), 2);

    TestServer second(folder.path);  // its ports are taken
    EXPECT_NE(second.settings.hosts, server->settings.hosts);
}

TEST(KeptPorts, AreChosenAnewWhenDamaged) {
    TemporaryFolder folder;
    for (auto damaged :
         {R"({"ht)", R"({"http": 70000, "websockets": -4})", R"({"http": 41414, "websockets": 41414})"}) {
        // This server ends with the statement, so the next one on the folder starts from the
        // damaged entry.
        TestServer(folder.path).With([&](World& world) { world.Remember("ports", damaged); });
        TestServer server(folder.path);
        EXPECT_NE(server.settings.hosts.at("api.brevlin.test"), server.settings.hosts.at("ws.brevlin.test"));
        // 70000 - 65536 = 4464.
        EXPECT_NE(server.settings.hosts.at("api.brevlin.test"), "127.0.0.1:4464") << "70000, cut to 16 bits";
    }
}

TEST(RequestReader, TakesWholeRequestsAndRefusesTheRest) {
    // The outcome lists each call taken, closed by "|", then the status of a refusal. A body of 2
    // bytes where 3 were announced gives "": the reader waits for the rest and refuses nothing.
    struct Case {
        std::string bytes, outcome;
    } cases[] = {
        {"PUT /a?b HTTP/1.1\r\ncontent-length:2\r\n\r\nhiGET / HTTP/1.1\r\n\r\nGET", "PUT /a?b hi|GET / |"},
        {"PUT /a HTTP/1.1\r\nContent-Length: 3\r\n\r\nhi", ""},
        {"\r\n\r\n", "400"},
        {"GET nowhere HTTP/1.1\r\n\r\n", "400"},
        {"GET / HTTP/1.1\r\nno colon\r\n\r\n", "400"},
        {"PUT / HTTP/1.1\r\nContent-Length: -1\r\n\r\n", "400"},
        {"PUT / HTTP/1.1\r\nContent-Length: 1\r\nContent-Length: 2\r\n\r\nhi", "400"},
        {"PUT / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n", "411"},
        {"PUT / HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n", "413"},
        {"GET /" + std::string(RequestReader::mostHeadBytes, 'a'), "431"},
    };
    for (auto& [bytes, expected] : cases) {
        RequestReader reader;
        reader.Add(bytes);
        std::string outcome;
        try {
            while (auto call = reader.Take()) outcome += call->Method + " " + call->Url + " " + call->Body + "|";
        } catch (const Refusal& refusal) { outcome += std::to_string(refusal.status); }
        EXPECT_EQ(outcome, expected) << bytes.substr(0, 80);
    }
}
