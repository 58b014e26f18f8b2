#pragma once
#include "GMCAuthenticator.h"
#include "packages/CommunicationServices/WebsocketClient/WebsocketHandler.h"

// A message of a clan's chat channel as the server sends it.  What it holds depends on its type.
struct GMChatMessage {
    std::string message;
    std::uint64_t time_sent = 0;  // in milliseconds since 1970
    std::string player_id, message_type, message_id;
    bool flagged = false, hidden = false;

    void Describe(Fields& fields) {
        fields("message", message);
        fields("time_sent", time_sent);
        fields("player_id", player_id);
        fields("message_type", message_type);
        fields("message_id", message_id);
        fields("flagged", flagged);
        fields("hidden", hidden);
    }
};

// A text from the socket: one new message, or the history of the channel.
struct ChatFrame {
    std::vector<GMChatMessage> messages;  // without those that cannot be read
    bool isHistory = false;

    static ChatFrame Read(const std::string& text);  // throws DataError
};

// The connection to the chat of one clan.  It remembers nothing and never connects again by itself.
class GMChatService : public Tracked {
public:
    GMChatService(Ref<GMCAuthenticator> gmAuth, std::string webSocketDomain, Ref<DovrinWebSocketProvider> sockets)
        : gmAuth(gmAuth),
          webSocketDomain(std::move(webSocketDomain)),
          sockets(sockets) {}

    Task<bool> ConnectAsync(std::string clanId, int connectTimeoutMilliseconds);  // in place of the connection before
    Task<bool> DisconnectAsync();
    bool IsConnected() const { return webSocketHandler && webSocketHandler->IsConnected(); }
    std::string ConnectionUrl() const;  // without the token; empty without a connection

    // Each needs a connection.
    void SendMessage(const std::string& text);
    void GetHistory();
    void GetConnectionCount();

    Event<const GMChatMessage&> OnMessageReceived;
    Event<const std::vector<GMChatMessage>&> OnMessageHistoryReceived;

private:
    void Send(const Json& request);
    void OnReceiveMessage();

    Ref<GMCAuthenticator> gmAuth;
    const std::string webSocketDomain;
    Ref<DovrinWebSocketProvider> sockets;
    std::unique_ptr<WebsocketHandler> webSocketHandler;
};
