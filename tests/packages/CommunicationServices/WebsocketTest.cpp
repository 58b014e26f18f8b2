#include "packages/CommunicationServices/WebsocketClient/WebsocketHandler.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"

#include <openssl/pem.h>

namespace {
using Lines = std::vector<std::string>;

struct Websocket : NetworkTest {
    Lines heard;
    DovrinWebSocketProvider sockets{server->settings};
    std::optional<WebsocketHandler> socket;

    void Make(const std::string& uri = "wss://ws.brevlin.test/echo?channel=1&token=abc", int timeout = 20000) {
        heard.clear();
        socket.emplace(&sockets, uri, timeout);
        socket->OnReceiveMessage.Add(this, &Websocket::OnMessage);
        socket->OnDisconnect.Add(this, &Websocket::OnDisconnect);
    }
    void OnMessage() {
        for (std::string text; socket->TryDequeueString(text);) heard.push_back(text);
    }
    void OnDisconnect(CloseStatusCode code) { heard.push_back(fmt::format("{}", code)); }
    void Hear(std::size_t count) {
        for (int i = 0; i < 20000 && heard.size() < count; ++i) Frame();
    }
};
}

TEST_F(Websocket, CarriesTextsBothWays) {
    Make();
    socket->Send("early");
    socket->Send("and late");
    EXPECT_TRUE(Await(socket->ConnectAsync()));
    EXPECT_FALSE(Await(socket->ConnectAsync()));
    EXPECT_TRUE(socket->IsConnected());
    std::string large(300'000, 'x');
    socket->Send(large);
    Hear(3);
    EXPECT_EQ(heard, (Lines{"early", "and late", large}));  // the server echoes
    heard.clear();
    server->SendToSockets("binary", true);
    server->SendToSockets("text \xff");
    Hear(1);
    EXPECT_EQ(heard, Lines{"text \uFFFD"});
}

TEST_F(Websocket, SaysOnceWhyItEnded) {
    struct Case {
        const char* name;
        void (*end)(Websocket& test);
        Lines heard;
        SocketState state;
    } cases[] = {
        {"closed here",
         [](Websocket& test) { EXPECT_TRUE(test.Await(test.socket->CloseAsync())); },
         {"LocalClose"},
         SocketState::ClosedNormal},
        {"closed there",
         [](Websocket& test) { test.server->SendToSockets("last words"), test.server->CloseSockets(); },
         {"last words", "RemoteClose"},
         SocketState::ClosedNormal},
        {"too much",
         [](Websocket& test) { test.server->SendToSockets(std::string(2 << 20, 'x')); },
         {"ListenException"},
         SocketState::ClosedError},
        {"cut", [](Websocket& test) { test.server->CutSockets(); }, {"ListenException"}, SocketState::ClosedError},
    };
    for (auto& [name, end, expected, state] : cases) {
        SCOPED_TRACE(name);
        Make();
        ASSERT_TRUE(Await(socket->ConnectAsync()));
        end(*this);
        Hear(expected.size());
        EXPECT_EQ(heard, expected);
        EXPECT_EQ(socket->State, state);
        EXPECT_FALSE(Await(socket->CloseAsync()));
    }
    Make();
    Await(socket->ConnectAsync());
    socket.reset();
    EXPECT_EQ(heard, Lines{"LocalClose"});
}

TEST_F(Websocket, HearsAServerThatSendsAndClosesAtOnce) {
    server->Add({.route = "SOCKET", .body = "banned"});
    Make();
    auto connect = socket->ConnectAsync();
    std::this_thread::sleep_for(300ms);  // a long frame, in which all of it happens
    EXPECT_TRUE(Await(connect));
    Hear(2);
    EXPECT_EQ(heard, (Lines{"banned", "RemoteClose"}));
}

TEST_F(Websocket, TakesLongTokens) {
    for (int length : {1990, 3000, 12000}) {
        std::string target = "/chat?token=" + std::string(length, 'x') + "&last=1";
        Make("wss://ws.brevlin.test" + target);
        EXPECT_TRUE(Await(socket->ConnectAsync())) << length;
        EXPECT_EQ(server->TakeCalls().at(0).Url, target);
    }
}

TEST_F(Websocket, ReportsAFailedConnection) {
    struct Case {
        const char *uri, *code;
    } cases[] = {{"wss://no..name/?token=abc", "ConnectFailure"},
                 {"wss://api.brevlin.test/?token=abc", "ConnectFailure"},  // no websocket there
                 {"/?token=abc", "ConnectException"}};
    for (auto& [uri, code] : cases) {
        Make(uri, 500);
        EXPECT_FALSE(Await(socket->ConnectAsync()));
        EXPECT_EQ(heard, Lines{code}) << uri;
        ASSERT_EQ(warnings.size(), 1u);
        EXPECT_EQ(warnings[0].find("abc"), std::string::npos) << warnings[0];
        warnings.clear();
    }
}

TEST_F(Websocket, TrustsOnlyWhomTheSettingsName) {
    DovrinWebSocketProvider sockets({.hosts = server->settings.hosts});
    socket.emplace(&sockets, "wss://ws.brevlin.test/");
    EXPECT_FALSE(Await(socket->ConnectAsync()));
}

TEST_F(Websocket, TrustsTheSystemsAuthorities) {
    TemporaryFolder system;
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(server->settings.caFile.c_str(), "r"), &std::fclose);
    std::unique_ptr<X509, void (*)(X509*)> authority(PEM_read_X509(file.get(), nullptr, nullptr, nullptr), &X509_free);
    std::filesystem::copy(server->settings.caFile,
                          fmt::format("{}/{:08x}.0", system.path, X509_subject_name_hash(authority.get())));
    setenv("SSL_CERT_DIR", system.path.c_str(), true);
    DovrinWebSocketProvider sockets({.hosts = server->settings.hosts});
    socket.emplace(&sockets, "wss://ws.brevlin.test/", 20000);
    EXPECT_TRUE(Await(socket->ConnectAsync()));
    unsetenv("SSL_CERT_DIR");
}

TEST_F(Websocket, ContactsNobodyWhenOffline) {
    NetworkSettings settings = server->settings;
    settings.offline = true;
    DovrinWebSocketProvider sockets(settings);
    socket.emplace(&sockets, "wss://ws.brevlin.test/");
    EXPECT_FALSE(Await(socket->ConnectAsync()));
}

TEST_F(Websocket, MayBeDestroyedWhileItConnects) {
    Make();
    auto connect = socket->ConnectAsync();
    Frame();
    socket.reset();
    EXPECT_FALSE(Await(connect));
}
