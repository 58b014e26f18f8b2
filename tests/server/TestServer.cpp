/*
 * Serves a pretended backend over TLS on the loopback interface, with one port for HTTP and one
 * for websockets. One thread runs the libwebsockets loop; its callbacks gather bytes, answer
 * requests from the route tables or with a trouble that a test has added, and echo websocket
 * messages. The tests' threads share the world, troubles, calls and sockets with it under the
 * server's mutex, and wake the loop with lws_cancel_service when sockets have something to do. The
 * constructor also fills the settings with the hosts and the CA file that a client needs to come
 * here.
 */
#include "TestServer.h"

#include "Certificates.h"

#include <deque>
#include <filesystem>
#include <fstream>

#include <libwebsockets.h>

namespace {
// What came in stays in `in` until a whole request is there. With cut, half of the answer is sent
// and the connection dropped.
struct Connection {  // of HTTP
    std::string in, out;
    bool cut = false;
};

struct Message {
    std::string text;
    lws_write_protocol kind;
};
// A close waits until the queue is empty, while a cut shuts the connection at the next chance to
// write, whatever is still queued.
struct Socket {
    std::deque<Message> out;
    std::string in;
    bool close = false, cut = false;
};
}

struct TestServer::Machine {
    TestServer& server;
    std::filesystem::path folder;
    lws_context* context = nullptr;
    // Only the service thread touches these once it runs, so they need no lock; the sockets below
    // do.
    std::map<lws*, Connection> connections;
    std::map<lws*, Socket> sockets;
    SSL_CTX* client = SSL_CTX_new(TLS_client_method());  // not used, but one that the library makes would leak
    // Started last in the constructor, when all that its callbacks use is in place.
    std::jthread thread;

    Machine(TestServer& server, int port);
    ~Machine();
    lws_vhost* Listen(const char* name, int port, const lws_protocols* protocols, const Certificates& certificates);
    void TakeRequest(lws* wsi, Connection& connection);
    Answer Ask(Call& call);
    int Write(lws* wsi, Connection& connection);
    int Write(lws* wsi, Socket& socket);
    int OnHttp(lws* wsi, int reason, std::string_view data);
    int OnSocket(lws* wsi, int reason, std::string_view data);
};

// ---- Requests ----

static bool Matches(std::string_view pattern, std::string_view path, std::vector<std::string>& parts) {
    parts.clear();
    for (std::size_t i = 0, j = 0;; ++i, ++j) {
        if (i == pattern.size()) return j == path.size();
        if (pattern[i] != '*') {
            if (j == path.size() || pattern[i] != path[j]) return false;
            continue;
        }
        std::size_t end = std::min(path.find('/', j), path.size());
        parts.emplace_back(path.substr(j, end - j));
        j = end - 1;
    }
}

Answer TestServer::Machine::Ask(Call& call) {
    std::string path = call.Method + " " + call.Url.substr(0, call.Url.find('?'));
    auto given = call.Headers.find("Authorization");
    // A token counts only while its player is not deleted. Without a match call.player stays as it
    // was, and routes that need a session answer 401.
    if (given != call.Headers.end())
        for (auto& [id, player] : server.world.players)
            if (given->second == "Bearer " + player.sessionToken && !player.isDeleted) call.player = &player;
    // The first route that matches decides, even if it refuses, so the order of the tables
    // matters.
    for (auto* routes : AllRoutes)
        for (const Route& route : *routes)
            if (Matches(route.pattern, path, call.parts)) {
                if (route.access == Access::Session && !call.player) return {401, "application/json", "no session"};
                return route.answer(server.world, call);
            }
    return {404, "application/json", "no such route: " + path};
}

static std::string Text(const Answer& answer, const std::string& body) {
    std::string text = fmt::format("HTTP/1.1 {} Status\r\ncontent-length: {}\r\n", answer.status, body.size());
    if (!answer.type.empty()) text += "content-type: " + answer.type + "\r\n";
    for (auto& [name, value] : answer.headers) text += name + ": " + value + "\r\n";
    return text + "\r\n" + body;
}

static bool Parse(std::string& in, Call& call) {  // takes one whole request out of what came in
    std::size_t end = in.find("\r\n\r\n");
    // Until the headers and the whole body are there, `in` is left untouched and parsing starts
    // from the beginning when more comes.
    if (end == std::string::npos) return false;
    std::size_t line = in.find("\r\n");
    std::size_t space = in.find(' ');
    call.Method = in.substr(0, space);
    // The URL lies between the first space and the last one of the request line: in GET /a
    // HTTP/1.1 these are at 3 and 6, which gives the 2 characters from 4 on.
    call.Url = in.substr(space + 1, in.rfind(' ', line) - space - 1);
    // `line` stands on the line break before a header. The break after the last header is also the
    // start of the blank line, so the loop ends there, and does not run at all without headers.
    while (line < end) {
        std::size_t next = in.find("\r\n", line + 2), colon = in.find(": ", line);
        call.Headers[in.substr(line + 2, colon - line - 2)] = in.substr(colon + 2, next - colon - 2);
        line = next;
    }
    auto length = call.Headers.find("Content-Length");
    std::size_t size = length == call.Headers.end() ? 0 : std::stoul(length->second);
    if (in.size() < end + 4 + size) return false;
    call.Body = in.substr(end + 4, size);
    // Bytes after the body belong to the next request and stay.
    in.erase(0, end + 4 + size);
    return true;
}

void TestServer::Machine::TakeRequest(lws* wsi, Connection& connection) {
    Call call;
    if (!Parse(connection.in, call)) return;
    // Held to the end, because answering reads and changes the world and the call is recorded as
    // well.
    std::lock_guard lock(server.mutex);
    Trouble trouble;
    // The first trouble that fits and has times left is used up by one. Its copy decides about
    // this answer alone.
    for (Trouble& candidate : server.troubles)
        if (candidate.times > 0 && (call.Method + " " + call.Url).starts_with(candidate.route)) {
            --candidate.times;
            trouble = candidate;
            break;
        }
    // A trouble without a status lets the real answer through, but can still delay or cut it.
    if (trouble.status) {
        connection.out = Text({trouble.status, "", {}, trouble.headers}, trouble.body);
    } else {
        Answer answer;
        if (!Guard("the test server", [&] { answer = Ask(call); })) answer = {500, "application/json", "see the log"};
        connection.out = Text(answer, answer.body.is_null() || call.Method == "HEAD" ? "" : answer.body.dump());
    }
    server.calls.push_back(call);
    connection.cut = trouble.cut;
    // A delay uses a timer, so the thread goes on serving others: 0.25 seconds are 250000
    // microseconds, after which OnHttp asks to write.
    if (trouble.seconds > 0)
        lws_set_timer_usecs(wsi, lws_usec_t(trouble.seconds * 1e6));
    else
        lws_callback_on_writable(wsi);
}

// ---- The machine: two ports, for HTTP and for websockets ----

static int WriteTo(lws* wsi, std::string_view data, lws_write_protocol kind) {
    // lws_write may put its frame header into the LWS_PRE bytes before the data, so these must
    // exist and be writable.
    std::string buffer(LWS_PRE, 0);
    buffer += data;
    return lws_write(wsi, reinterpret_cast<unsigned char*>(buffer.data()) + LWS_PRE, data.size(), kind);
}

int TestServer::Machine::Write(lws* wsi, Connection& connection) {
    // At most 65536 bytes go out at a time, and the rest waits for the next callback: 100000 bytes
    // take two. A cut sends its half in one go instead. Returning -1 makes the library close the
    // connection.
    std::size_t size = std::min<std::size_t>(connection.out.size(), 1 << 16);
    if (connection.cut) size = connection.out.size() / 2;
    if (size && WriteTo(wsi, {connection.out.data(), size}, LWS_WRITE_RAW) < 0) return -1;
    if (connection.cut) return -1;
    connection.out.erase(0, size);
    if (!connection.out.empty()) lws_callback_on_writable(wsi);
    return 0;
}

int TestServer::Machine::OnHttp(lws* wsi, int reason, std::string_view data) {
    switch (reason) {
    case LWS_CALLBACK_RAW_ADOPT: connections[wsi]; break;
    case LWS_CALLBACK_RAW_CLOSE: connections.erase(wsi); break;
    case LWS_CALLBACK_RAW_RX:
        connections[wsi].in += data;
        TakeRequest(wsi, connections[wsi]);
        break;
    case LWS_CALLBACK_TIMER: lws_callback_on_writable(wsi); break;
    case LWS_CALLBACK_RAW_WRITEABLE: return Write(wsi, connections[wsi]);
    default: break;
    }
    return 0;
}

int TestServer::Machine::Write(lws* wsi, Socket& socket) {
    // No close frame is sent, so the client sees a lost connection and not an orderly end.
    if (socket.cut) shutdown(lws_get_socket_fd(wsi), SHUT_RDWR);
    if (!socket.out.empty()) {
        Message message = std::move(socket.out.front());
        socket.out.pop_front();
        if (WriteTo(wsi, message.text, message.kind) < 0) return -1;
        // One message goes out for each callback; asking again empties the queue and then reaches
        // a close that is waiting.
        lws_callback_on_writable(wsi);
    } else if (socket.close) {
        lws_close_reason(wsi, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
        return -1;
    }
    return 0;
}

int TestServer::Machine::OnSocket(lws* wsi, int reason, std::string_view data) {
    // The tests' threads change the sockets too. Write for sockets therefore runs with the lock
    // held and must not take it again.
    std::lock_guard lock(server.mutex);
    switch (reason) {
    case LWS_CALLBACK_ESTABLISHED: sockets[wsi]; break;
    case LWS_CALLBACK_CLOSED: sockets.erase(wsi); break;
    case LWS_CALLBACK_SERVER_WRITEABLE: return Write(wsi, sockets[wsi]);
    // This is how lws_cancel_service arrives here. Every socket is asked to write, since it is not
    // known which one was changed.
    case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
        for (auto& [socket, state] : sockets) lws_callback_on_writable(socket);
        break;
    case LWS_CALLBACK_RECEIVE:  // what comes in goes back
        sockets[wsi].in += data;
        // A message may come in pieces; it is echoed when its last frame has been read to the end.
        if (!lws_is_final_fragment(wsi) || lws_remaining_packet_payload(wsi)) break;
        sockets[wsi].out.push_back({std::exchange(sockets[wsi].in, {}), LWS_WRITE_TEXT});
        lws_callback_on_writable(wsi);
        break;
    default: break;
    }
    return 0;
}

// Turns a method into the plain function that the library calls, and finds the machine through the
// context's user pointer. Some callbacks bring no data, which becomes an empty view.
template<auto Method> static int Call_(lws* wsi, lws_callback_reasons reason, void*, void* data, std::size_t size) {
    auto* machine = static_cast<TestServer::Machine*>(lws_context_user(lws_get_context(wsi)));
    return machine ? (machine->*Method)(wsi, reason, {static_cast<char*>(data), data ? size : 0}) : 0;
}
static const lws_protocols httpProtocols[] = {{"http", &Call_<&TestServer::Machine::OnHttp>, 0, 0, 0, nullptr, 0}, {}};
static const lws_protocols socketProtocols[] = {{"ws", &Call_<&TestServer::Machine::OnSocket>, 0, 0, 0, nullptr, 0},
                                                {}};

lws_vhost* TestServer::Machine::Listen(const char* name, int port, const lws_protocols* protocols,
                                       const Certificates& certificates) {
    lws_context_creation_info info{};
    info.vhost_name = name;
    info.port = port;
    info.iface = "lo";
    info.protocols = protocols;
    info.alpn = "http/1.1";
    info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
    // With this option the library leaves HTTP alone and hands over the decrypted bytes through
    // the RAW callbacks.
    if (protocols == httpProtocols) info.options |= LWS_SERVER_OPTION_ONLY_RAW;
    info.provided_client_ssl_ctx = client;
    info.server_ssl_cert_mem = certificates.server.data();
    info.server_ssl_cert_mem_len = certificates.server.size();
    info.server_ssl_private_key_mem = certificates.serverKey.data();
    info.server_ssl_private_key_mem_len = certificates.serverKey.size();
    lws_vhost* host = lws_create_vhost(context, &info);
    if (!host) throw std::runtime_error("the test server cannot listen");
    return host;
}

TestServer::Machine::Machine(TestServer& server, int port) : server(server) {
    lws_set_log_level(LLL_ERR, [](int, const char* line) { Log(LogLevel::Info, line); });
    lws_context_creation_info info{};
    info.port = CONTEXT_PORT_NO_LISTEN;
    info.options = LWS_SERVER_OPTION_EXPLICIT_VHOSTS | LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
    // Must be set before any callback, as Call_ finds the machine through it.
    info.user = this;
    context = lws_create_context(&info);

    Certificates certificates({"*." + server.domain, "elsewhere.test"});
    // mkdtemp writes the real name over the X's, so `name` has to be a string that can be changed.
    std::string name = std::filesystem::temp_directory_path() / "brevlin-server-XXXXXX";
    folder = mkdtemp(name.data());
    std::ofstream(folder / "ca.pem") << certificates.authority;
    server.settings.caFile = folder / "ca.pem";

    // The port is asked for after listening, because with port 0 the system has chosen it.
    auto place = [](lws_vhost* host) { return "127.0.0.1:" + std::to_string(lws_get_vhost_listen_port(host)); };
    std::string http = place(Listen("http", port, httpProtocols, certificates));
    for (auto& host : {"api." + server.domain, "exchange-rates." + server.domain, std::string("elsewhere.test")})
        server.settings.hosts[host] = http;
    server.settings.hosts["ws." + server.domain] =
        place(Listen("ws", port ? port + 1 : 0, socketProtocols, certificates));
    thread = std::jthread([this](std::stop_token stop) {
        while (!stop.stop_requested()) lws_service(context, 0);
    });
}

TestServer::Machine::~Machine() {
    // The loop sleeps in lws_service and sees the stop only when woken, so the request comes
    // first. The context may be destroyed only after the thread has ended, and the client's SSL
    // context is freed after its last user.
    thread.request_stop();
    lws_cancel_service(context);
    thread.join();
    lws_context_destroy(context);
    SSL_CTX_free(client);
    std::filesystem::remove_all(folder);
}

// ---- For the tests ----

TestServer::TestServer(int port) {
    world.domain = domain;
    machine = std::make_unique<Machine>(*this, port);
}
// Defined here, where Machine is a complete type that the unique_ptr can delete.
TestServer::~TestServer() = default;

void TestServer::Add(Trouble trouble) {
    std::lock_guard lock(mutex);
    troubles.push_back(std::move(trouble));
}

std::vector<Call> TestServer::TakeCalls() {
    std::lock_guard lock(mutex);
    return std::exchange(calls, {});
}

// Reaches the sockets that are connected at this moment. The lock is released before the wake-up,
// so the service thread need not wait for it, and the writing itself is left to that thread.
template<class Change> void TestServer::ChangeSockets(Change change) {
    {
        std::lock_guard lock(mutex);
        for (auto& [wsi, socket] : machine->sockets) change(socket);
    }
    lws_cancel_service(machine->context);
}

void TestServer::SendToSockets(const std::string& text, bool isBinary) {
    ChangeSockets([&](Socket& socket) { socket.out.push_back({text, isBinary ? LWS_WRITE_BINARY : LWS_WRITE_TEXT}); });
}
void TestServer::CloseSockets() {
    ChangeSockets([](Socket& socket) { socket.close = true; });
}
void TestServer::CutSockets() {
    ChangeSockets([](Socket& socket) { socket.cut = true; });
}
