#pragma once
#include "GMCAuthenticator.h"
#include "packages/CommunicationServices/WebsocketClient/WebsocketHandler.h"

struct GMConfig;

// The connection over which the game server drives a game in automated tests.  It runs in the session of the player who
// is logged in when it is opened.
class GmRemoteTestingConnector : public Tracked {
public:
    GmRemoteTestingConnector(Ref<GMCAuthenticator> gmAuth, std::string webSocketDomain, const GMConfig& config,
                             Ref<DovrinWebSocketProvider> sockets);

    // In place of the connection before.  With fewer than one attempt it is false, and nothing is tried.
    Task<bool> ConnectAsync(int attempts, int connectRetryTimeInMilliseconds);
    Task<bool> DisconnectAsync();  // false when it was closed already
    bool IsConnected() const { return webSocketHandler && webSocketHandler->IsConnected(); }

    Event<const std::string&> OnMessageReceived;
    Event<CloseStatusCode> OnDisconnect;

private:
    void OnReceiveMessage();
    void OnSocketClosed(CloseStatusCode reason) { OnDisconnect.Raise(reason); }

    Ref<GMCAuthenticator> gmAuth;
    const std::string address;  // all but the token and the platform
    Ref<DovrinWebSocketProvider> sockets;
    std::unique_ptr<WebsocketHandler> webSocketHandler;
};
