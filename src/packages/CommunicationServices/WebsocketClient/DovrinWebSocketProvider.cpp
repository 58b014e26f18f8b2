/*
 * Runs websockets with libwebsockets on one thread, while the main thread queues texts and raises
 * flags. Connect makes a Socket, has its host looked up on a detached thread and puts it on the
 * Machine's list. The Machine's loop serves the listed sockets and the library in turn: Serve
 * starts connections and asks for writes, and Callback leads the library's events to On, which
 * moves the state. The list, the queues and the error text are guarded by the Machine's mutex, and
 * Do wakes the loop after a change.
 */
#include "DovrinWebSocketProvider.h"

#include "Proxy.h"
#include "base/BackgroundWork.h"
#include "packages/CommunicationServices/Http/Url.h"
#include "packages/CommunicationServices/UserAgent.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <deque>
#include <mutex>
#include <thread>

#include <libwebsockets.h>
#include <netdb.h>

static const IDebug debug =
    DebugManager::GetDebug("Vantrel.Core.CommunicationServices.WebsocketClient.DovrinWebSocketProvider");

static constexpr std::size_t mostBytes = 1 << 20;                  // of a message
static constexpr std::size_t mostHandshakeBytes = 16 << 10;        // of each side
static constexpr lws_usec_t patienceWithAddress = LWS_US_PER_SEC;  // while there are others
static constexpr std::size_t mostPathBytesOfLibrary = 2000;        // it cuts the request line off at 2,048

namespace {
struct Socket;
}

// Held by the provider and by its sockets, so that a socket which outlives the provider still
// finds its mutex.
struct DovrinWebSocketProvider::Machine {
    Machine(NetworkSettings given, int secondsOfSilence) : settings(std::move(given)) {
        liveness.secs_since_valid_ping = std::uint16_t(secondsOfSilence);
        // With 30 seconds of silence a ping goes out, and after 50 the connection is dropped.
        liveness.secs_since_valid_hangup = std::uint16_t(secondsOfSilence * 5 / 3);
    }
    const NetworkSettings settings;
    lws_retry_bo_t liveness{};  // when a connection without a word counts as dead

    std::mutex mutex;  // guards what follows, and what the sockets share
    std::vector<std::shared_ptr<Socket>> sockets;
    lws_context* context = nullptr;
    bool isOver = false;

    std::map<std::string, lws_vhost*> ways;  // to the world, by their proxies; the thread's own

    // Changes shared state and wakes the loop, which may be asleep in lws_service. The context is
    // tested and used under the same lock under which Run clears it, so none is woken while it is
    // destroyed. The change must not lock the mutex itself, as it is not recursive.
    template<class Change> void Do(Change change) {
        std::lock_guard lock(mutex);
        change();
        if (context) lws_cancel_service(context);
    }
    void Run(std::stop_token stop);
    void ServeAll();
    lws_vhost* WayOver(const std::string& proxy);  // empty: directly.  Null when there is no way
};

namespace {
using Machine = DovrinWebSocketProvider::Machine;

// The overrides are for the main thread; Serve, On and what they call run on the Machine's thread.
struct Socket : IWebSocket {
    const std::shared_ptr<Machine> machine;
    const Url url;
    int port = 0;
    std::atomic<ProviderSocketState> state = ProviderSocketState::Connecting;
    std::atomic<bool> hasOpened = false, isClosing = false, isAborted = false;

    std::deque<std::string> outgoing, incoming;  // guarded by the machine
    std::string error;

    std::string proxy;
    std::vector<std::string> addresses;  // to be tried, the last one first; the thread's own, as what follows
    lws* connection = nullptr;
    bool isReached = false;  // the address that is being tried
    std::string message;
    std::optional<BackgroundWork> connecting{std::in_place};

    Socket(std::shared_ptr<Machine> machine, Url url) : machine(std::move(machine)), url(std::move(url)) {}

    ProviderSocketState State() const override { return state; }
    bool HasOpened() const override { return hasOpened; }
    std::string Error() const override {
        std::lock_guard lock(machine->mutex);
        return error;
    }
    void Send(std::string text) override {
        machine->Do([&] { outgoing.push_back(std::move(text)); });
    }
    // Texts that are already queued still go out first, and a socket that is connecting closes
    // only once it is open.
    void Close() override {
        machine->Do([&] { isClosing = true; });
    }
    void Abort() override {
        machine->Do([&] { isAborted = true; });
    }
    bool TryReceive(std::string& text) override {
        std::lock_guard lock(machine->mutex);
        if (incoming.empty()) return false;
        text = std::move(incoming.front());
        incoming.pop_front();
        return true;
    }

    // The library holds a bare pointer to the socket until its connection is destroyed, so a
    // finished socket has to stay on the list until then. The comparison relies on the final
    // states standing from Closed on in their enum.
    bool IsGone() const { return state >= ProviderSocketState::Closed && !connection; }
    bool HasToWrite();
    void Serve();
    void TryNextAddress();
    int On(int reason, std::string_view data);
    std::string Target() const { return url.path + url.query; }
    int CompleteHandshake(char** end, std::size_t room) const;
    int InsertLongTarget(char** end, std::size_t room) const;
    int Write();
    int Receive(std::string_view data);
    void End(ProviderSocketState ended, std::string_view why = "");
};
}

// ---- On the thread of the sockets ----

static int Callback(lws* connection, lws_callback_reasons reason, void* user, void* data, std::size_t size) {
    // The system's certificates, from their folder and on demand: reading their bundle would take long.
    if (reason == LWS_CALLBACK_OPENSSL_LOAD_EXTRA_CLIENT_VERIFY_CERTS)
        return !SSL_CTX_set_default_verify_dir(static_cast<SSL_CTX*>(user));
    // Events of the context or of a vhost come without a connection and concern no socket.
    auto* socket = connection ? static_cast<Socket*>(lws_get_opaque_user_data(connection)) : nullptr;
    if (!socket) return 0;
    if (reason == LWS_CALLBACK_CLIENT_APPEND_HANDSHAKE_HEADER)
        return socket->CompleteHandshake(static_cast<char**>(data), size);
    return socket->On(reason, {static_cast<char*>(data), data ? size : 0});
}

static lws_context_creation_info InfoFor(const NetworkSettings& settings) {
    static const lws_protocols protocols[] = {{"text", &Callback, 0, 0, 0, nullptr, 0}, {}};
    lws_context_creation_info info{};
    info.port = CONTEXT_PORT_NO_LISTEN;
    info.protocols = protocols;
    // The library is kept from loading the system's bundle, since Callback adds the folder, and
    // from making a vhost, since WayOver makes one for each proxy.
    info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT | LWS_SERVER_OPTION_DISABLE_OS_CA_CERTS
                   | LWS_SERVER_OPTION_EXPLICIT_VHOSTS;
    info.timeout_secs = 60;  // who waits for a connection has his own, and the usual five are too few on a poor line
    info.pt_serv_buf_size = info.max_http_header_data = mostHandshakeBytes;
    if (!settings.caFile.empty()) info.client_ssl_ca_filepath = settings.caFile.c_str();  // besides the system's
    return info;
}

static lws_context* MakeContext(const NetworkSettings& settings) {
    lws_set_log_level(LLL_ERR, [](int, const char* line) { debug.Verbose(Trimmed(line)); });
    const lws_context_creation_info info = InfoFor(settings);
    return lws_create_context(&info);
}

// Makes a way on first use and keeps it; one that could not be made is tried again at the next
// call. The name and the proxy point to the key in the map, which does not move when others are
// added.
lws_vhost* DovrinWebSocketProvider::Machine::WayOver(const std::string& proxy) {
    auto& [address, way] = *ways.try_emplace(proxy).first;
    if (way) return way;
    lws_context_creation_info info = InfoFor(settings);
    info.vhost_name = info.http_proxy_address = address.c_str();  // without one, the library goes by the environment
    return way = lws_create_vhost(context, &info);
}

void DovrinWebSocketProvider::Machine::Run(std::stop_token stop) {
    lws_context* own = MakeContext(settings);
    if (!own) return debug.Error("Websockets cannot work; is the file of certificates in order?");
    // From here on Do can wake the loop. Sockets listed earlier, or a stop requested earlier, are
    // noticed before it first sleeps.
    Do([&] { context = own; });
    while (!stop.stop_requested()) {
        ServeAll();
        lws_service(own, 0);
    }
    // The lock must be free again before the context is destroyed: that still brings events to the
    // sockets, and WSI_DESTROY takes it through Do.
    Do([&] { context = nullptr; });
    lws_context_destroy(own);
}

void DovrinWebSocketProvider::Machine::ServeAll() {
    std::unique_lock lock(mutex);
    std::erase_if(sockets, [](auto& socket) { return socket->IsGone(); });
    // A copy, served without the lock, because Serve takes it itself and a lookup may add a socket
    // meanwhile.
    auto served = sockets;
    lock.unlock();
    for (auto& socket : served) socket->Serve();
}

bool Socket::HasToWrite() {
    std::lock_guard lock(machine->mutex);
    return state == ProviderSocketState::Open && (isClosing || !outgoing.empty());
}

// Takes one step in each turn of the loop. A socket without a connection has either not begun or
// has just lost an address; it ends when it is aborted or no address is left, and otherwise tries
// the next.
void Socket::Serve() {
    if (connection && isAborted)
        lws_set_timeout(connection, PENDING_TIMEOUT_USER_OK, LWS_TO_KILL_ASYNC);
    else if (connection && HasToWrite())
        lws_callback_on_writable(connection);
    else if (!connection && (isAborted || addresses.empty()))
        End(ProviderSocketState::Aborted);
    else if (!connection)
        TryNextAddress();
}

void Socket::TryNextAddress() {
    std::string address = std::move(addresses.back()), path = Target().size() > mostPathBytesOfLibrary ? "/" : Target();
    addresses.pop_back();
    isReached = false;
    lws_client_connect_info info{};
    info.context = machine->context;
    info.vhost = machine->WayOver(proxy);
    info.address = address.c_str();
    info.port = port;
    info.path = path.c_str();
    // The connection goes to a bare address, yet the server and the check of its certificate need
    // the name.
    info.host = url.host.c_str();
    info.alpn = "http/1.1";
    info.ssl_connection = LCCSCF_HTTP_NO_FOLLOW_REDIRECT | (url.scheme == "wss" ? LCCSCF_USE_SSL : 0);
    info.retry_and_idle_policy = &machine->liveness;
    info.opaque_user_data = this;
    // Filled in early, since events such as an error may come before the call returns.
    info.pwsi = &connection;
    if (!info.vhost || !lws_client_connect_via_info(&info)) connection = nullptr;
    // The last address gets no such timer, and has the context's 60 seconds instead.
    if (connection && !addresses.empty()) lws_set_timer_usecs(connection, patienceWithAddress);
}

// The library has written the handshake up to `end`.
int Socket::CompleteHandshake(char** end, std::size_t room) const {
    const std::string name = "User-Agent: " + UserAgent::text + "\r\n";
    // A result of -1 gives the connection up rather than write beyond the buffer.
    if (name.size() > room) return -1;
    *end = std::ranges::copy(name, *end).out;
    return InsertLongTarget(end, room - name.size());
}

// The library has asked for "/" in place of a target that is too long for it, which goes in here.
int Socket::InsertLongTarget(char** end, std::size_t room) const {
    static constexpr std::string_view before = "GET /", line = "GET / HTTP/1.1\r\n";
    // The same limit as in TryNextAddress: only beyond it was "/" asked for.
    if (Target().size() <= mostPathBytesOfLibrary) return 0;
    // Its slash is already there: for "/abc", "abc" would go between "GET /" and " HTTP/1.1".
    std::string rest = Target().substr(1);
    if (rest.size() > room) return -1;
    // Searches backwards from the end for the request line. What is not room is already written,
    // which bounds the search: with 16,000 of 16,384 bytes free, it looks back 383 at most.
    for (std::size_t written = line.size(); written < mostHandshakeBytes - room; ++written) {
        if (std::string_view(*end - written, line.size()) != line) continue;
        char* gap = *end - written + before.size();
        // The tail is moved from its back, since its old and new places may overlap.
        std::copy_backward(gap, *end, *end + rest.size());
        std::ranges::copy(rest, gap);
        *end += rest.size();
        return 0;
    }
    return -1;
}

int Socket::On(int reason, std::string_view data) {
    switch (reason) {
    case LWS_CALLBACK_WSI_CREATE: isReached = true; break;
    // A result of -1 makes the library drop the connection; once the address is reached, the timer
    // means nothing.
    case LWS_CALLBACK_TIMER: return isReached ? 0 : -1;
    // Not the end yet: the reason is noted and the state stays Connecting, so that Serve can try
    // the next address.
    case LWS_CALLBACK_CLIENT_CONNECTION_ERROR: End(ProviderSocketState::Connecting, data); break;
    case LWS_CALLBACK_CLIENT_ESTABLISHED:
        hasOpened = true;
        state = ProviderSocketState::Open;
        connecting.reset();
        break;
    case LWS_CALLBACK_CLIENT_WRITEABLE: return Write();
    case LWS_CALLBACK_CLIENT_RECEIVE: return Receive(data);
    case LWS_CALLBACK_WS_PEER_INITIATED_CLOSE: state = ProviderSocketState::CloseReceived; break;
    case LWS_CALLBACK_CLIENT_CLOSED:
        // Still Open means that neither side announced a close. After CloseSent or CloseReceived
        // it is an orderly end, and an Aborted socket keeps its state and its reason.
        if (state == ProviderSocketState::Open)
            End(ProviderSocketState::Aborted, "the connection was cut");
        else if (state != ProviderSocketState::Aborted)
            End(ProviderSocketState::Closed);
        break;
    // The pointer is invalid after this event. Do also wakes the loop, which then tries the next
    // address or drops the socket.
    case LWS_CALLBACK_WSI_DESTROY: machine->Do([&] { connection = nullptr; }); break;
    default: break;
    }
    return 0;
}

void Socket::End(ProviderSocketState ended, std::string_view why) {
    std::lock_guard lock(machine->mutex);
    // Without a new reason the earlier one stays, such as that of the last address that failed.
    if (!why.empty()) error = why;
    state = ended;
    if (ended >= ProviderSocketState::Closed) connecting.reset();
}

int Socket::Write() {
    // The library writes the frame's header into the LWS_PRE bytes before the text, so they must
    // be there.
    std::string text(LWS_PRE, 0);
    bool hasText = false;
    {
        std::lock_guard lock(machine->mutex);
        // One text for each writable event; while more are queued, Serve asks for another.
        if ((hasText = !outgoing.empty())) {
            text += outgoing.front();
            outgoing.pop_front();
        }
    }
    if (!hasText) {
        if (!isClosing) return 0;
        static unsigned char reason[] = "Normal Close";
        // The library sends this reason when -1 is returned. CloseSent must be set before that, or
        // the close would count as a cut.
        lws_close_reason(connection, LWS_CLOSE_STATUS_NORMAL, reason, sizeof reason - 1);
        state = ProviderSocketState::CloseSent;
        return -1;
    }
    auto* start = reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE;
    return lws_write(connection, start, text.size() - LWS_PRE, LWS_WRITE_TEXT) < 0 ? -1 : 0;
}

int Socket::Receive(std::string_view data) {
    // Checked before appending, so that a message without end cannot fill the memory; exactly
    // 1,048,576 bytes still pass.
    if (message.size() + data.size() > mostBytes) {
        End(ProviderSocketState::Aborted, "a message is too large");
        return -1;
    }
    message += data;
    // A message may come in several frames, and a frame in several pieces: it is whole when the
    // last frame has nothing left to come.
    if (!lws_is_final_fragment(connection) || lws_remaining_packet_payload(connection)) return 0;
    // Emptied also for a binary message, which is dropped; else its bytes would stand before the
    // next text.
    std::string whole = std::exchange(message, {});
    if (lws_frame_is_binary(connection)) return 0;
    std::lock_guard lock(machine->mutex);
    incoming.push_back(ValidUtf8(whole));
    return 0;
}

// ---- On the main thread ----

DovrinWebSocketProvider::DovrinWebSocketProvider(NetworkSettings settings, int secondsOfSilence)
    : machine(std::make_shared<Machine>(std::move(settings), secondsOfSilence)) {}

DovrinWebSocketProvider::~DovrinWebSocketProvider() {
    // The stop is requested inside Do, so that a sleeping loop wakes and sees it. Without a thread
    // this gives false, but then no lookup was started either.
    machine->Do([&] { machine->isOver = thread.request_stop(); });
    if (thread.joinable()) thread.join();
    // Only after the join, since the dying context still calls the sockets. The list and the
    // sockets' hold on the Machine form a ring, which this breaks.
    machine->sockets.clear();
}

static std::vector<std::string> AddressesOf(std::string host) {
    // "[::1]" becomes "::1", as the lookup takes no brackets.
    if (host.starts_with('[')) host = host.substr(1, host.size() - 2);  // an address of IPv6
    std::vector<std::string> addresses;
    addrinfo hints{}, *found = nullptr;
    // Without a type, each address would be listed once for every kind of socket.
    hints.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), nullptr, &hints, &found) != 0) return addresses;
    for (addrinfo* entry = found; entry; entry = entry->ai_next) {
        char text[NI_MAXHOST];
        getnameinfo(entry->ai_addr, entry->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
        // Put in front, because TryNextAddress takes from the back: the system's first choice is
        // tried first.
        addresses.emplace(addresses.begin(), text);
    }
    freeaddrinfo(found);
    return addresses;
}

// Returns at once with a socket that is still connecting, or already aborted when offline. A text
// that is no absolute address throws UrlError.
std::shared_ptr<IWebSocket> DovrinWebSocketProvider::Connect(const std::string& uri) {
    auto socket = std::make_shared<Socket>(machine, Url(uri));
    if (machine->settings.offline) {
        socket->End(ProviderSocketState::Aborted, "the game was started offline");
        return socket;
    }
    std::string host = socket->url.host;
    socket->port = socket->url.port;
    if (auto place = machine->settings.hosts.find(host); place != machine->settings.hosts.end()) {
        // The last colon parts off the port: "[::1]:8443" gives "[::1]" and 8443. A mapped host is
        // reached without a proxy.
        std::size_t colon = place->second.rfind(':');
        host = place->second.substr(0, colon);
        socket->port = std::stoi(place->second.substr(colon + 1));
    } else {
        socket->proxy = ProxyFor(socket->url);
    }
    if (!thread.joinable()) thread = std::jthread([this](std::stop_token stop) { machine->Run(stop); });

    // Looking up a name may take long and cannot be interrupted: that thread is left alone.
    std::thread([socket, host] {
        // Written before the socket is listed; the lock in Do then makes the addresses visible to
        // the Machine's thread. An empty list ends the socket at its first turn.
        socket->addresses = socket->proxy.empty() ? AddressesOf(host) : std::vector{host};  // the proxy looks it up
        socket->machine->Do([&] {
            // A lookup that ends after the provider must not list its socket, or socket and
            // Machine would keep each other alive for good.
            if (!socket->machine->isOver) socket->machine->sockets.push_back(socket);
        });
    }).detach();
    return socket;
}
