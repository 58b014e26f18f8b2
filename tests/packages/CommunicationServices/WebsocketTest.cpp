/*
 * Runs the game's websocket client against a test server on this machine and checks what it
 * delivers, how it reports an ending, and whom it will connect to. Each test makes a socket
 * through the fixture, whose handlers write texts and close codes into one list in the order they
 * come. Texts arrive while frames run, so the tests call Await or Hear before they compare that
 * list. Where the settings change, a new provider is made before the next socket. Small listeners
 * and a proxy stand in for servers that stay silent, hang up or pass bytes on.
 */
#include "packages/CommunicationServices/WebsocketClient/WebsocketHandler.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"

#include <dlfcn.h>
#include <linux/filter.h>
#include <netdb.h>
#include <openssl/pem.h>
#include <poll.h>

// The world's names are not there for tests.  This one has two addresses.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    // RTLD_NEXT finds the next definition after this one, the C library's. An ordinary lookup
    // could find this function again and recurse without end.
    static const auto original = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    // A null host is legal for getaddrinfo but not for a string_view, so it has to be tested
    // first.
    if (!host || host != std::string_view("two.test")) return original(host, service, hints, found);
    original("127.0.0.2", service, hints, found);
    return original("127.0.0.1", service, hints, &(*found)->ai_next);
}

namespace {
using Lines = std::vector<std::string>;

// Binds and listens in its constructor and closes in its destructor, so clients can connect even
// before anybody calls accept. Port 0 lets the system choose a free one, which getsockname then
// reads back into port.
struct Listener {
    explicit Listener(const char* address, int port = 0) {
        addrinfo hints{.ai_flags = AI_NUMERICHOST, .ai_socktype = SOCK_STREAM}, *found = nullptr;
        getaddrinfo(address, std::to_string(port).c_str(), &hints, &found);
        handle = socket(found->ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0);
        if (bind(handle, found->ai_addr, found->ai_addrlen) || listen(handle, 5)) ADD_FAILURE() << strerror(errno);
        socklen_t size = found->ai_addrlen;
        getsockname(handle, found->ai_addr, &size);
        this->port = ntohs(reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_port);  // the same place for IPv6
        freeaddrinfo(found);
    }
    ~Listener() { close(handle); }
    // The filter is a single instruction that keeps 0 bytes of each packet, which drops it. A
    // client then gets neither an acceptance nor the quick refusal of a closed port, and has to
    // wait.
    void DropAll() const {
        sock_filter dropAll = BPF_STMT(BPF_RET | BPF_K, 0);
        const sock_fprog program = {.len = 1, .filter = &dropAll};
        setsockopt(handle, SOL_SOCKET, SO_ATTACH_FILTER, &program, sizeof program);
    }
    int handle, port;
};

// Leads one connection to a port of this machine, whatever it asks for.
struct TestProxy : Listener {
    explicit TestProxy(int target) : Listener("127.0.0.1"), target(target) {}
    void Run() {
        // The first end is the client's and the second the server's, so 1 - from below is the
        // opposite end: what comes from 0 goes to 1, and the reverse.
        const int ends[] = {accept(handle, nullptr, nullptr), socket(AF_INET, SOCK_STREAM, 0)};
        sockaddr_in server{.sin_family = AF_INET, .sin_port = htons(target), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        connect(ends[1], reinterpret_cast<sockaddr*>(&server), sizeof server);
        std::string bytes(1 << 16, 0);
        // Keeps the client's request for the test to look at. It is not passed on, since the
        // server expects the TLS bytes that follow the 200.
        asked = bytes.substr(0, std::size_t(recv(ends[0], bytes.data(), bytes.size(), 0)));
        send(ends[0], "HTTP/1.1 200 OK\r\n\r\n", 19, 0);
        for (bool isOpen = true; isOpen;) {
            pollfd ready[] = {{ends[0], POLLIN, 0}, {ends[1], POLLIN, 0}};
            poll(ready, 2, -1);
            for (int from : {0, 1}) {
                if (!ready[from].revents) continue;
                const auto size = recv(ends[from], bytes.data(), bytes.size(), 0);
                // An end that has closed gives size 0, which ends the loop. MSG_NOSIGNAL turns
                // writing to a closed peer into an error; otherwise SIGPIPE would kill the test
                // program.
                isOpen &= size > 0 && send(ends[1 - from], bytes.data(), std::size_t(size), MSG_NOSIGNAL) == size;
            }
        }
        for (int end : ends) close(end);
    }
    const int target;
    std::string asked;
    // Has to stay the last member: the thread starts at once and uses the listening handle, target
    // and asked, which must exist by then. It is also destroyed first, and so joined while they
    // still exist.
    std::jthread thread{[this] { Run(); }};
};

// The order of the members matters. The socket is destroyed before the provider it points to, and
// heard outlives both, because destroying a connected socket still writes LocalClose into it.
struct Websocket : NetworkTest {
    Lines heard;
    std::optional<DovrinWebSocketProvider> sockets{server->settings};  // one at a time, or the library leaks
    std::optional<WebsocketHandler> socket;

    void Make(const std::string& uri = "wss://ws.brevlin.test/echo?channel=1&token=abc", int timeout = 20000) {
        // The list is emptied before the old socket is destroyed by emplace. If that one is still
        // connected, its LocalClose comes first in the new list, so a test that compares heard
        // should end the earlier connection before it calls this again.
        heard.clear();
        socket.emplace(&*sockets, uri, timeout);
        socket->OnReceiveMessage.Add(this, &Websocket::OnMessage);
        socket->OnDisconnect.Add(this, &Websocket::OnDisconnect);
    }
    void OnMessage() {
        // Takes texts until the queue is empty, so several that wait behind one event are recorded
        // together and in order.
        for (std::string text; socket->TryDequeueString(text);) heard.push_back(text);
    }
    void OnDisconnect(CloseStatusCode code) { heard.push_back(fmt::format("{}", code)); }
    // Runs frames until that many entries are there, or 20000 frames have gone by. Something that
    // never arrives thus shows as a failed comparison and not as a test that hangs.
    void Hear(std::size_t count) {
        for (int i = 0; i < 20000 && heard.size() < count; ++i) Frame();
    }
};
}

TEST_F(Websocket, CarriesTextsBothWays) {
    Make();
    // Both texts are sent before there is a connection. They have to be kept and go out in this
    // order once it stands.
    socket->Send("early");
    socket->Send("and late");
    EXPECT_TRUE(Await(socket->ConnectAsync()));
    // A second attempt on a connected socket is refused and leaves the connection as it is.
    EXPECT_FALSE(Await(socket->ConnectAsync()));
    EXPECT_TRUE(socket->IsConnected());
    std::string large(300'000, 'x');
    socket->Send(large);
    Hear(3);
    EXPECT_EQ(heard, (Lines{"early", "and late", large}));  // the server echoes
    heard.clear();
    // The binary message must leave no entry. The text sent after it shows that its turn has
    // passed, and its byte \xff, which is not valid UTF-8, arrives as the replacement character.
    server->SendToSockets("binary", true);
    server->SendToSockets("text \xff");
    Hear(1);
    EXPECT_EQ(heard, Lines{"text \uFFFD"});
}

TEST_F(Websocket, SaysOnceWhyItEnded) {
    // One way to end a connection, with the entries it must leave in heard and the state it must
    // lead to. An orderly close from either side is ClosedNormal; a cut line or a message of 2 MiB
    // (2 << 20 bytes) is ClosedError.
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
        // There is nothing left to close, so the call answers false.
        EXPECT_FALSE(Await(socket->CloseAsync()));
    }
    Make();
    Await(socket->ConnectAsync());
    // Destroying a connected socket counts as a close from here and is reported before reset
    // returns, since no frame runs in between.
    socket.reset();
    EXPECT_EQ(heard, Lines{"LocalClose"});
}

TEST_F(Websocket, HearsAServerThatSendsAndClosesAtOnce) {
    server->Add({.route = "SOCKET", .body = "banned"});
    Make();
    // No frame runs during the sleep, so the connection has opened, spoken and closed before the
    // game looks. Connecting must still count as a success, and the text must come before the
    // close.
    auto connect = socket->ConnectAsync();
    std::this_thread::sleep_for(300ms);  // a long frame, in which all of it happens
    EXPECT_TRUE(Await(connect));
    Hear(2);
    EXPECT_EQ(heard, (Lines{"banned", "RemoteClose"}));
}

TEST_F(Websocket, TakesLongTokens) {
    // The text around the token adds 19 characters, so 1990 makes a target of 2009. The &last=1 at
    // its end would be missing if anything had been cut off.
    for (int length : {1990, 3000, 12000}) {
        std::string target = "/chat?token=" + std::string(length, 'x') + "&last=1";
        Make("wss://ws.brevlin.test" + target);
        EXPECT_TRUE(Await(socket->ConnectAsync())) << length;
        EXPECT_EQ(server->TakeCalls().at(0).Url, target);
    }
}

TEST_F(Websocket, ReportsAFailedConnection) {
    server->Add({.route = "SOCKET /moved", .status = 302, .headers = {{"Location", "https://nobody.invalid/"}}});
    struct Case {
        const char *uri, *code;
    } cases[] = {{"wss://ws.brevlin.test/moved?token=abc", "ConnectFailure"},
                 {"wss://no..name/?token=abc", "ConnectFailure"},
                 {"wss://api.brevlin.test/?token=abc", "ConnectFailure"},  // no websocket there
                 {"/?token=abc", "ConnectException"}};
    // The redirect is not followed but counts as a failure. An address without a scheme is told
    // apart by its own code, ConnectException. Each failure gives one warning, which must not
    // contain the token, because it would end up in the log.
    for (auto& [uri, code] : cases) {
        Make(uri, 500);
        EXPECT_FALSE(Await(socket->ConnectAsync()));
        EXPECT_EQ(heard, Lines{code}) << uri;
        ASSERT_EQ(warnings.size(), 1u);
        EXPECT_EQ(warnings[0].find("abc"), std::string::npos) << warnings[0];
        warnings.clear();
    }
}

TEST_F(Websocket, NoticesThatNobodyAnswersAnyMore) {
    // After two seconds of silence the connection is given up. The server takes the connection and
    // then answers nothing, so no close or error from its side could end it.
    sockets.emplace(server->settings, /*secondsOfSilence=*/2);
    server->Add({.route = "SOCKET", .dead = true});
    Make();
    ASSERT_TRUE(Await(socket->ConnectAsync()));
    socket->Send("lost");
    Hear(1);
    EXPECT_EQ(heard, Lines{"ListenException"});
}

TEST_F(Websocket, FindsAServerByAnyOfItsAddresses) {
    // A deque does not move its elements when it grows. A vector would copy a Listener and destroy
    // the old one, which closes the handle the copy still uses.
    std::deque<Listener> deadEnds;
    for (const char* host : {"ws.brevlin.test", "api.brevlin.test"}) {
        std::string& place = server->settings.hosts[host];
        const std::string port = place.substr(place.find(':') + 1);
        deadEnds.emplace_back("127.0.0.2", std::stoi(port)).DropAll();
        place = "two.test:" + port;
    }
    sockets.emplace(server->settings);
    Make("wss://ws.brevlin.test/echo", WebsocketHandler::defaultConnectTimeoutMilliSeconds);
    // The loop below waits up to 1 ms for background work and moves the game's time by 0.001
    // seconds a turn. This keeps the game's clock near the real one while the default time-out
    // runs.
    auto connect = socket->ConnectAsync();
    while (!connect.IsEnded()) BackgroundWork::AwaitNextEnd(1ms), loop.Update(0.001), loop.EndFrame();
    EXPECT_TRUE(Await(connect)) << "as long as a player waits";

    provider.emplace(server->settings);
    // This clock is shared by the whole program, so it is put back below for the tests that
    // follow.
    RequestClock::now = [] { return double(std::time(nullptr)); };
    HttpRequest request = {.Url = "https://api.brevlin.test/time/now/utc", .TimeoutSeconds = 20};
    EXPECT_EQ(Await(provider->SendRequest(request)).ErrorResultString, "");
    RequestClock::now = &DeliberateDelay::Seconds;

    Listener other("::1");
    server->settings.hosts["ws.brevlin.test"] = fmt::format("[::1]:{}", other.port);
    sockets.emplace(server->settings);
    Make("wss://ws.brevlin.test/", 1'000'000);
    connect = socket->ConnectAsync();
    // accept blocks until the client has really come to the IPv6 address. Hanging up then makes
    // the attempt fail, long before the time-out of 1,000,000 ms.
    close(accept(other.handle, nullptr, nullptr));
    EXPECT_FALSE(Await(connect));
}

TEST_F(Websocket, GoesOverTheProxyOfHttpToOtherMachinesOnly) {
    const std::string place = server->settings.hosts["ws.brevlin.test"];
    TestProxy proxy(std::stoi(place.substr(place.find(':') + 1)));
    // Nobody should be asked at this address: a wss connection goes by https_proxy.
    setenv("http_proxy", "http://127.0.0.1:1", true);
    setenv("https_proxy", fmt::format("http://127.0.0.1:{}/", proxy.port).c_str(), true);
    Make();
    EXPECT_TRUE(Await(socket->ConnectAsync()));
    // Without its entry in hosts the name counts as another machine. The proxy ignores the name
    // and leads to the test server, so the connection can succeed that way.
    server->settings.hosts.erase("ws.brevlin.test");
    sockets.emplace(server->settings);
    Make("wss://ws.brevlin.test/echo", 1'000'000);
    EXPECT_TRUE(Await(socket->ConnectAsync()));
    // Ends the connection, which lets the proxy's loop finish. Only after the join may asked be
    // read, as the thread writes it.
    sockets.reset();
    proxy.thread.join();
    EXPECT_TRUE(proxy.asked.starts_with("CONNECT ws.brevlin.test:443 HTTP/1.1\r\n")) << proxy.asked;
    for (const char* variable : {"http_proxy", "https_proxy"}) unsetenv(variable);
}

TEST_F(Websocket, TrustsOnlyWhomTheSettingsName) {
    // Gives the right address but leaves out caFile, so the refusal is due to the server's
    // certificate.
    DovrinWebSocketProvider sockets({.hosts = server->settings.hosts});
    socket.emplace(&sockets, "wss://ws.brevlin.test/");
    EXPECT_FALSE(Await(socket->ConnectAsync()));
}

TEST_F(Websocket, TrustsTheSystemsAuthorities) {
    TemporaryFolder system;
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(server->settings.caFile.c_str(), "r"), &std::fclose);
    std::unique_ptr<X509, void (*)(X509*)> authority(PEM_read_X509(file.get(), nullptr, nullptr, nullptr), &X509_free);
    // OpenSSL looks in such a folder for a file named after the hash of the authority's subject,
    // in eight hex digits, and a counter from 0: a hash of 0x1a2b gives 00001a2b.0.
    std::filesystem::copy(server->settings.caFile,
                          fmt::format("{}/{:08x}.0", system.path, X509_subject_name_hash(authority.get())));
    setenv("SSL_CERT_DIR", system.path.c_str(), true);
    DovrinWebSocketProvider sockets({.hosts = server->settings.hosts});
    socket.emplace(&sockets, "wss://ws.brevlin.test/", 20000);
    EXPECT_TRUE(Await(socket->ConnectAsync()));
    unsetenv("SSL_CERT_DIR");
}

TEST_F(Websocket, ContactsNobodyWhenOffline) {
    // Everything but the offline flag stays as in the tests that connect, so the flag alone
    // accounts for the failure.
    NetworkSettings settings = server->settings;
    settings.offline = true;
    DovrinWebSocketProvider sockets(settings);
    socket.emplace(&sockets, "wss://ws.brevlin.test/");
    EXPECT_FALSE(Await(socket->ConnectAsync()));
}

TEST_F(Websocket, MayBeDestroyedWhileItConnects) {
    Make();
    auto connect = socket->ConnectAsync();
    // Lets the attempt get under way. Its task outlives the socket and must still end, with false,
    // or whoever awaits it would wait for ever.
    Frame();
    socket.reset();
    EXPECT_FALSE(Await(connect));
}
