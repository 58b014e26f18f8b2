#pragma once
#include "DovrinWebSocketProvider.h"

#include <deque>

ENUM(SocketState, Created, Connecting, Open, Closing, ClosedNormal, ClosedError);
ENUM(CloseStatusCode, None, RemoteClose, LocalClose, ConnectFailure, SendTextException, ListenException,
     ConnectException, CloseException);

// One connection for text messages.  No failure escapes: each ends in a closed state, with one OnDisconnect that says
// why.  To connect again, make a new one.
class WebsocketHandler : public Tracked {
public:
    static constexpr int defaultConnectTimeoutMilliSeconds = 5000;

    WebsocketHandler(Ref<DovrinWebSocketProvider> provider, std::string connectionUri,
                     int connectTimeoutMilliseconds = defaultConnectTimeoutMilliSeconds);
    ~WebsocketHandler() override;

    Task<bool> ConnectAsync() { return Connect(this); }  // true when it opened
    Task<bool> CloseAsync() { return Close(this); }      // true when it was open
    void Send(std::string text);                         // before the connection opens too
    bool TryDequeueString(std::string& text);
    bool IsConnected() const { return State == SocketState::Open && SocketStateNow() == ProviderSocketState::Open; }

    SocketState State = SocketState::Created;
    const std::string ConnectionUri;
    Event<CloseStatusCode> OnDisconnect;
    Event<> OnReceiveMessage;  // once for each text

private:
    // Static: whoever hears of a message or an end may destroy the handler.
    static Task<bool> Connect(Ref<WebsocketHandler> self);
    static Task<bool> Close(Ref<WebsocketHandler> self);
    static Task<> ListenWorker(Ref<WebsocketHandler> self);
    static Routine WaitUntil(Ref<WebsocketHandler> self, ProviderSocketState atLeast);

    void SetState(SocketState state, CloseStatusCode reason = CloseStatusCode::None);
    void Fail(const char* method, const std::string& error, CloseStatusCode reason);
    std::string Description() const;

    ProviderSocketState SocketStateNow() const { return socket ? socket->State() : ProviderSocketState::None; }

    Ref<DovrinWebSocketProvider> provider;
    const double connectTimeout;  // seconds
    std::deque<std::string> received, early;
    std::shared_ptr<IWebSocket> socket;
};
