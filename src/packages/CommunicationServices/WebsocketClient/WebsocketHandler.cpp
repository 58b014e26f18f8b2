/*
 * Drives one websocket from the main loop, frame by frame. Connect asks the provider for a socket,
 * hands it the texts that were sent early and waits for it to open. Then ListenWorker polls the
 * socket, moves its texts to the received queue and raises an event for each, until the connection
 * ends. Every end goes through SetState, which aborts the socket and tells the listeners the
 * reason.
 */
#include "WebsocketHandler.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug =
    DebugManager::GetDebug("Vantrel.Core.CommunicationServices.WebsocketClient.WebsocketHandler");

// A negative timeout counts as zero; 5000 becomes 5.0 seconds.
WebsocketHandler::WebsocketHandler(Ref<DovrinWebSocketProvider> provider, std::string connectionUri,
                                   int connectTimeoutMilliseconds)
    : ConnectionUri(std::move(connectionUri)),
      provider(provider),
      connectTimeout(std::max(connectTimeoutMilliseconds, 0) / 1000.0) {}

WebsocketHandler::~WebsocketHandler() { SetState(SocketState::ClosedNormal, CloseStatusCode::LocalClose); }

// Rests on the order of the enum: the closed states come last, and a state added behind them would
// count as closed too.
static bool IsClosed(SocketState state) { return state >= SocketState::ClosedNormal; }

void WebsocketHandler::SetState(SocketState state, CloseStatusCode reason) {
    // A closed state is final, so a later end, such as the destructor's after a failure, neither
    // changes the reason nor raises the event again.
    if (state == State || IsClosed(State)) return;
    std::string change = fmt::format("[ClientWebsocketHandler - SetState] {} > {}", State, state);
    if (IsClosed(state)) change += fmt::format(" - CloseStatusCode: {}", reason);
    debug.Verbose(change);
    State = state;
    if (!IsClosed(state)) return;
    // The socket is still null when the provider threw. The event comes last, because a listener
    // may destroy this handler.
    if (socket) socket->Abort();
    OnDisconnect.Raise(reason);
}

std::string WebsocketHandler::Description() const {  // without the query, which may hold a token
    return fmt::format("Uri: {} - Handler State: {} - WebSocket State {}",
                       ConnectionUri.substr(0, ConnectionUri.find('?')), State, SocketStateNow());
}

void WebsocketHandler::Fail(const char* method, const std::string& error, CloseStatusCode reason) {
    debug.Warn("[ClientWebsocketHandler - {}] Exception on WebSocket - {} - Exception: {}", method, Description(),
               error);
    SetState(SocketState::ClosedError, reason);
}

// Ends on the state, the timeout or the death of the handler without saying which, so callers
// check self and the socket afterwards. Later states, such as Aborted, satisfy atLeast too.
Routine WebsocketHandler::WaitUntil(Ref<WebsocketHandler> self, ProviderSocketState atLeast) {
    double end = MainLoop::Current().realTime + self->connectTimeout;
    while (self && self->socket->State() < atLeast && MainLoop::Current().realTime < end) co_await NextFrame();
}

Task<bool> WebsocketHandler::Connect(Ref<WebsocketHandler> self) {
    if (self->State != SocketState::Created) co_return false;
    self->SetState(SocketState::Connecting);
    try {
        self->socket = self->provider->Connect(self->ConnectionUri);
    } catch (const std::exception& error) {
        self->Fail("ConnectAsync", error.what(), CloseStatusCode::ConnectException);
        co_return false;
    }
    // From here on Send goes straight to the socket, so the early texts must be handed over first
    // to keep their order.
    for (std::string& text : self->early) self->socket->Send(std::move(text));
    co_await WaitUntil(self, ProviderSocketState::Open);
    if (!self) co_return false;
    if (self->socket->HasOpened()) {  // if it is over already, the listener tells its messages and then its end
        self->SetState(SocketState::Open);
        (void)ListenWorker(self);
        co_return true;
    }
    debug.Warn("[ClientWebsocketHandler - ConnectAsync] Connection failure on WebSocket - " + self->Description());
    self->SetState(SocketState::ClosedError, CloseStatusCode::ConnectFailure);
    co_return false;
}

Task<bool> WebsocketHandler::Close(Ref<WebsocketHandler> self) {
    if (self->State != SocketState::Open) co_return false;
    // Leaving Open makes ListenWorker stop at its next pass, so that the goodbye awaited here is
    // not taken for a RemoteClose.
    self->SetState(SocketState::Closing);
    self->socket->Close();
    co_await WaitUntil(self, ProviderSocketState::CloseReceived);
    if (self) self->SetState(SocketState::ClosedNormal, CloseStatusCode::LocalClose);
    co_return true;
}

Task<> WebsocketHandler::ListenWorker(Ref<WebsocketHandler> self) {
    while (self && self->State == SocketState::Open) {
        auto state = self->socket->State();  // before the texts, so that the last ones are not lost
        for (std::string text; self && self->socket->TryReceive(text);) {
            // Queued before the event, so that a listener can take the text out at once with
            // TryDequeueString.
            self->received.push_back(std::move(text));
            Guard("a received message", [&] { self->OnReceiveMessage.Raise(); });
        }
        if (!self) co_return;
        if (state == ProviderSocketState::Aborted)
            self->Fail("ListenWorker", self->socket->Error(), CloseStatusCode::ListenException);
        else if (state != ProviderSocketState::Open)
            self->SetState(SocketState::ClosedNormal, CloseStatusCode::RemoteClose);
        else
            co_await NextFrame();
    }
}

bool WebsocketHandler::TryDequeueString(std::string& text) {
    if (received.empty()) return false;
    text = std::move(received.front());
    received.pop_front();
    return true;
}

void WebsocketHandler::Send(std::string text) {
    if (socket)
        socket->Send(std::move(text));
    else
        early.push_back(std::move(text));
}
