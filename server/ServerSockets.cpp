/*
 * Serves three loopback ports from one thread that runs the libwebsockets loop. On the HTTP and
 * pages ports, raw bytes collect in a reader until a call is whole; its reply is then written part
 * by part as the socket takes it. On the websocket port, each peer has a queue of outgoing
 * messages that the handlers or other threads fill. Only the websockets are shared between
 * threads, under the mutex, which is released before a handler is called so that it may change
 * websockets itself.
 */
#include "ServerSockets.h"

#include <csignal>

#include <libwebsockets.h>
#include <linux/filter.h>

// The library takes plain function pointers, so each member function gets its own instance here;
// the object comes from the context's user pointer. Without data the view is empty, whatever size
// says.
template<auto Method> static int CallSockets(lws* peer, lws_callback_reasons reason, void*, void* data, size_t size) {
    auto* sockets = static_cast<ServerSockets*>(lws_context_user(lws_get_context(peer)));
    return (sockets->*Method)(peer, reason, {static_cast<char*>(data), data ? size : 0});
}

ServerSockets::ServerSockets(const Certificates& certificates, Ports wanted, Handlers handlers)
    : handlers(std::move(handlers)),
      unusedClient(SSL_CTX_new(TLS_client_method()), &SSL_CTX_free),
      context(nullptr, &lws_context_destroy) {
    // Static, because the library keeps pointers to these arrays. The empty element ends each
    // list.
    static const lws_protocols http[] = {{"http", &CallSockets<&ServerSockets::OnHttp>, 0, 0, 0, nullptr, 0}, {}};
    static const lws_protocols ws[] = {{"ws", &CallSockets<&ServerSockets::OnWebsocket>, 0, 0, 0, nullptr, 0}, {}};
    static const lws_protocols pages[] = {{"pages", &CallSockets<&ServerSockets::OnPlainHttp>, 0, 0, 0, nullptr, 0},
                                          {}};
    std::signal(SIGPIPE, SIG_IGN);  // a game that hangs up must not end the server
    lws_set_log_level(LLL_ERR, [](int, const char* line) { Log(LogLevel::Verbose, Trimmed(line)); });
    lws_context_creation_info info{};
    // The context itself opens no port: each one gets a host of its own in Listen.
    info.port = CONTEXT_PORT_NO_LISTEN;
    info.options = LWS_SERVER_OPTION_EXPLICIT_VHOSTS | LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
    info.max_http_header_data = 32 << 10;  // a websocket's address may carry a long token
    info.timeout_secs = 60;                // on a poor line, a handshake takes more than the usual five
    info.user = this;
    context.reset(lws_create_context(&info));
    if (!context) throw std::runtime_error("the socket library does not start");

    ports = {Listen(&certificates, http, wanted.http), Listen(&certificates, ws, wanted.websockets),
             Listen(nullptr, pages, wanted.pages)};
    // Started last, when all three hosts exist and the ports are known.
    thread = std::jthread([this](std::stop_token stop) {
        while (!stop.stop_requested()) lws_service(context.get(), 0);
    });
}

ServerSockets::~ServerSockets() {
    // The flag is set before the wake-up: the other way round, the thread could wake, see no stop
    // and sleep again. It is joined before the members go, and the context goes before the maps,
    // which its last callbacks still use.
    thread.request_stop();
    lws_cancel_service(context.get());
    thread.join();
}

// Tries to bind the port and lets it go again. SO_REUSEADDR keeps old connections in TIME_WAIT
// from making it look taken. Port 0 can be bound too, and then means any free port.
static bool IsPortFree(int port) {
    int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
    setsockopt(probe, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    bool isFree = bind(probe, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
    close(probe);
    return isFree;
}

// Makes one host with one port and returns the port it really got: with 0 the system chooses, so
// it must be asked for afterwards. Without certificates the port is served without TLS.
int ServerSockets::Listen(const Certificates* certificates, const lws_protocols* protocols, int wantedPort) {
    lws_context_creation_info info{};
    info.vhost_name = protocols->name;
    info.iface = "127.0.0.1";
    info.port = IsPortFree(wantedPort) ? wantedPort : 0;
    info.protocols = protocols;
    info.alpn = "http/1.1";
    info.options = LWS_SERVER_OPTION_DISABLE_IPV6 | LWS_SERVER_OPTION_FAIL_UPON_UNABLE_TO_BIND;
    // Raw ports hand over the bytes as they come, for RequestReader. Only the websocket port needs
    // the library's own HTTP, for the upgrade.
    if (protocols->name != std::string_view("ws")) info.options |= LWS_SERVER_OPTION_ONLY_RAW;
    if (certificates) {
        info.options |= LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
        // It still belongs to unusedClient, which is declared before the context and so is freed
        // after it.
        info.provided_client_ssl_ctx = unusedClient.get();
        info.server_ssl_cert_mem = certificates->server.data();
        info.server_ssl_cert_mem_len = certificates->server.size();
        info.server_ssl_private_key_mem = certificates->serverKey.data();
        info.server_ssl_private_key_mem_len = certificates->serverKey.size();
    }
    lws_vhost* host = lws_create_vhost(context.get(), &info);
    int port = host ? lws_get_vhost_listen_port(host) : 0;
    if (port <= 0) throw std::runtime_error("it can't listen on 127.0.0.1");
    return port;
}

// The library writes its frame header into the LWS_PRE bytes before the text, so the text is
// copied behind such a gap. False means that the connection is broken.
static bool SendBytes(lws* peer, std::string_view bytes, lws_write_protocol kind) {
    std::string buffer(LWS_PRE, 0);
    buffer += bytes;
    return lws_write(peer, reinterpret_cast<unsigned char*>(buffer.data()) + LWS_PRE, bytes.size(), kind) >= 0;
}

// As after a change of network: nothing arrives any more, and the other side hears nothing, not even an end.
static void FallSilent(lws* peer) {
    // The program's one instruction returns 0, the number of bytes to keep of an arriving packet,
    // so the kernel drops them all, acknowledgements too.
    sock_filter dropAll = BPF_STMT(BPF_RET | BPF_K, 0);
    const sock_fprog program = {.len = 1, .filter = &dropAll};
    setsockopt(lws_get_socket_fd(peer), SOL_SOCKET, SO_ATTACH_FILTER, &program, sizeof program);
}

// ---- HTTP.  As the library wants it, a result of -1 ends the connection. ----

std::string ServerSockets::ResponseText(const Answer& answer) {
    // The bytes count only when there is no JSON body. The length is taken from the printed text:
    // the bytes "hello" give "content-length: 5".
    std::string body = answer.body.is_null() ? answer.bytes : PrintJson(answer.body);
    std::string text = fmt::format("HTTP/1.1 {} Status\r\ncontent-length: {}\r\n", answer.status, body.size());
    if (!answer.type.empty()) text += "content-type: " + answer.type + "\r\n";
    for (auto& [name, value] : answer.headers) text += name + ": " + value + "\r\n";
    return text + "\r\n" + body;
}

// A connection's entry is made by its first bytes and goes when it closes.
int ServerSockets::OnHttp(lws* peer, int reason, std::string_view data) {
    switch (reason) {
    case LWS_CALLBACK_RAW_CLOSE: connections.erase(peer); break;
    case LWS_CALLBACK_RAW_RX:
        connections[peer].reader.Add(data);
        // Requests that arrive during a reply wait in the reader, so their amount needs a limit.
        if (connections[peer].reader.PendingBytes() > 2 * RequestReader::mostBodyBytes) return -1;
        TakeRequest(peer, connections[peer]);
        break;
    case LWS_CALLBACK_TIMER:
        // Write does nothing while a delay is set, so it must go first.
        connections[peer].delay.reset();
        lws_callback_on_writable(peer);
        break;
    case LWS_CALLBACK_RAW_WRITEABLE: return Write(peer, connections[peer]);
    default: break;
    }
    return 0;
}

int ServerSockets::OnPlainHttp(lws* peer, int reason, std::string_view data) {
    // Set before OnHttp, which may take a call from these very bytes and copies the mark into it.
    if (reason == LWS_CALLBACK_RAW_RX) connections[peer].isPlain = true;
    return OnHttp(peer, reason, data);
}

// Takes one request at a time: while a reply is under way the next ones stay in the reader, and
// Write comes back here when it is done. A Refusal, from the reader or the handler, becomes an
// HTTP answer after which the connection ends.
void ServerSockets::TakeRequest(lws* peer, Connection& connection) {
    if (connection.reply) return;
    try {
        std::optional<Call> call = connection.reader.Take();
        if (!call) return;
        call->isPlain = connection.isPlain;
        connection.reply = handlers.onCall(*call);
    } catch (const Refusal& refusal) {
        connection.reply = {.bytes = ResponseText(Answer::Refusing(refusal)), .hangsUp = true};
    }
    connection.sentBytes = 0;
    Wait(peer, connection, connection.reply->delaySeconds);
}

// Goes on writing after that time.
void ServerSockets::Wait(lws* peer, Connection& connection, double seconds) {
    lws_set_timeout(peer, NO_PENDING_TIMEOUT, 0);  // else the library hangs up after some seconds
    connection.delay.reset();
    if (seconds > 0) connection.delay.emplace();
    // The cap of a million seconds keeps the product within the range of the timer's type; 0.05
    // seconds become 50,000 microseconds.
    if (connection.delay)
        lws_set_timer_usecs(peer, lws_usec_t(std::min(seconds, 1e6) * 1e6));
    else
        lws_callback_on_writable(peer);
}

// Sends at most one part for each call and asks to be called again while bytes remain, so a long
// reply doesn't hold up the other connections.
int ServerSockets::Write(lws* peer, Connection& connection) {
    if (!connection.reply || connection.delay) return 0;
    const Reply& reply = *connection.reply;
    constexpr int partsPerSecond = 20;
    // With 1000 bytes per second, a part has 1000 / 20 + 1 = 51 bytes. The 1 matters below 20
    // bytes per second, where parts would be empty and the reply would never end.
    std::size_t size = reply.bytesPerSecond > 0 ? std::size_t(reply.bytesPerSecond / partsPerSecond + 1) : 64 << 10;
    std::string_view part = std::string_view(reply.bytes).substr(connection.sentBytes, size);
    if (!part.empty() && !SendBytes(peer, part, LWS_WRITE_RAW)) return -1;
    connection.sentBytes += part.size();
    if (connection.sentBytes < reply.bytes.size()) {
        Wait(peer, connection, reply.bytesPerSecond > 0 ? 1.0 / partsPerSecond : 0);
        return 0;
    }
    if (reply.hangsUp) return -1;
    if (reply.isLost) FallSilent(peer);
    // This ends the life of what `reply` refers to. It must come before TakeRequest, which returns
    // at once while there is a reply.
    connection.reply.reset();
    TakeRequest(peer, connection);
    return 0;
}

// ---- Websockets ----

static constexpr lws_usec_t beat = 3 * LWS_US_PER_SEC;

// A websocket's token is in its address, and not in a header.
static Call HandshakeOf(lws* peer) {
    auto text = [&](lws_token_indexes part, int index) {
        // There is room for the terminating zero, and c_str() cuts the text there.
        std::string buffer(lws_hdr_fragment_length(peer, part, index) + 2, 0);
        lws_hdr_copy_fragment(peer, buffer.data(), int(buffer.size()), part, index);
        return std::string(buffer.c_str());
    };
    Call call;
    call.Method = "SOCKET";
    call.Url = text(WSI_TOKEN_GET_URI, 0);
    // The library splits the query at each "&", so it is put together again: "channel=a" and
    // "token=b" become "?channel=a&token=b".
    for (int index = 0; lws_hdr_fragment_length(peer, WSI_TOKEN_HTTP_URI_ARGS, index) > 0; ++index)
        call.Url += (index == 0 ? "?" : "&") + text(WSI_TOKEN_HTTP_URI_ARGS, index);
    call.Headers["Authorization"] = "Bearer " + call.Query("token");
    return call;
}

int ServerSockets::OnWebsocket(lws* peer, int reason, std::string_view data) {
    std::unique_lock lock(mutex, std::defer_lock);  // not for all reasons: the library also calls from within a write
    switch (reason) {
    case LWS_CALLBACK_FILTER_PROTOCOL_CONNECTION: return Greet(peer) ? 0 : -1;
    case LWS_CALLBACK_ESTABLISHED:
        lws_callback_on_writable(peer);
        lws_set_timer_usecs(peer, beat);
        break;
    case LWS_CALLBACK_TIMER:
        handlers.onBeat(HandshakeOfOpen(peer));
        // The timer fires only once, so each beat sets the next.
        lws_set_timer_usecs(peer, beat);
        break;
    // This also comes for peers that never were a listed websocket; for those no end is reported.
    // The handshake is copied before its entry goes.
    case LWS_CALLBACK_WSI_DESTROY: {
        const Call handshake = HandshakeOfOpen(peer);
        lock.lock();
        const bool wasListed = websockets.erase(peer) > 0;
        lock.unlock();
        if (wasListed) handlers.onWebsocketEnd(handshake);
        break;
    }
    case LWS_CALLBACK_SERVER_WRITEABLE: lock.lock(); return Write(peer, websockets[peer]);
    // ChangeWebsockets causes this. Only this thread may ask the library for a write, so other
    // threads just wake it.
    case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
        lock.lock();
        for (auto& [each, socket] : websockets) lws_callback_on_writable(each);
        break;
    case LWS_CALLBACK_RECEIVE: return Receive(peer, data);
    default: break;
    }
    return 0;
}

// The handshake has not ended yet.  The socket is listed before anybody hears of it, or what they send at once is lost.
bool ServerSockets::Greet(lws* peer) {
    const Call handshake = HandshakeOf(peer);
    std::unique_lock lock(mutex);
    Websocket& socket = websockets[peer];
    socket.handshake = handshake;
    // The handler may call ChangeWebsockets, which takes the same mutex. The reference stays valid
    // meanwhile, as map entries don't move and only this thread erases them.
    lock.unlock();
    const Greeting greeting = handlers.onWebsocket(handshake);
    lock.lock();
    if (!greeting.text.empty()) socket.outgoing.push_back({greeting.text});
    // Joined with |=, as ChangeWebsockets may have set these while the handler ran.
    socket.closes |= greeting.closes;
    socket.isLost |= greeting.isLost;
    if (greeting.refusal.empty()) return true;
    (void)SendBytes(peer, greeting.refusal, LWS_WRITE_HTTP_HEADERS);
    return false;
}

// Returns a copy, so that handlers can use it without the lock; an empty Call if the peer isn't
// listed. The library drops the headers after the handshake, hence the stored one.
Call ServerSockets::HandshakeOfOpen(lws* peer) {
    std::lock_guard lock(mutex);
    auto socket = websockets.find(peer);
    return socket == websockets.end() ? Call() : socket->second.handshake;
}

int ServerSockets::Receive(lws* peer, std::string_view data) {
    std::unique_lock lock(mutex);
    Websocket& socket = websockets[peer];
    socket.incoming += data;
    // A message may come in several frames, and a frame in several pieces. Until the last piece of
    // the last frame, they only collect.
    if (!lws_is_final_fragment(peer) || lws_remaining_packet_payload(peer)) return 0;
    std::string text = std::exchange(socket.incoming, {});
    // Both HandshakeOfOpen and the handler may take the mutex.
    lock.unlock();
    std::string reply = handlers.onText(HandshakeOfOpen(peer), std::move(text));
    lock.lock();
    if (!reply.empty()) socket.outgoing.push_back({std::move(reply)});
    lws_callback_on_writable(peer);
    return 0;
}

// The caller holds the mutex. One message goes out for each call, and the closing handshake only
// follows when the queue is empty, so a last message still arrives. A lost socket stays open and
// keeps its queue unsent.
int ServerSockets::Write(lws* peer, Websocket& socket) {
    if (socket.isCut) shutdown(lws_get_socket_fd(peer), SHUT_RDWR);
    if (socket.isLost) {
        FallSilent(peer);
        return 0;
    }
    if (!socket.outgoing.empty()) {
        Websocket::Message message = std::move(socket.outgoing.front());
        socket.outgoing.pop_front();
        if (!SendBytes(peer, message.text, message.isBinary ? LWS_WRITE_BINARY : LWS_WRITE_TEXT)) return -1;
        lws_callback_on_writable(peer);
    } else if (socket.closes) {
        lws_close_reason(peer, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
        return -1;
    }
    return 0;
}

// May be called from any thread, but `change` must not call back into here, as the mutex is not
// recursive. The wake-up makes the sockets' thread write what was queued.
void ServerSockets::ChangeWebsockets(const std::function<void(Websocket& socket)>& change) {
    std::lock_guard lock(mutex);
    for (auto& [peer, socket] : websockets) change(socket);
    lws_cancel_service(context.get());
}
