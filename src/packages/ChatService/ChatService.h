#pragma once
#include "ChatMessage.h"
#include "SendingLimits.h"
#include "packages/TimeService/ITimeProvider.h"
#include "packages/services/ServiceManager.h"

class ProfanityFilterService;

ENUM(SentMessageResult, LimitPerMinuteFailure, LimitPerHourFailure, Success, NotConnected);

// The chat of the player's clan: its newest messages, filtered, and how many members are connected.  It never connects
// by itself.  A text that is sent appears when the server has sent it back.  One that was lost with its connection is
// sent once more over the next.
class ChatService : public IService {
public:
    static constexpr std::size_t CacheMaxCapacity = 150;
    struct Surroundings {
        Ref<GMChatService> server;
        Ref<const ProfanityFilterService> filter;
        Ref<ITimeProvider> time;
        std::function<std::string()> playerId;
        std::function<ChatSettingsData()> settings;
    };
    explicit ChatService(Surroundings surroundings);

    Task<bool> ConnectAsync(std::string clanId);  // and forgets the channel before.  The history comes a little later
    void Disconnect();                            // and forgets everything
    bool IsConnected() const { return s.server->IsConnected(); }
    bool HasHistory() const { return connectionCompleted; }  // of the last connection
    const std::string& ClanId() const { return clanId; }     // whose channel it is; "" after a Disconnect
    std::string ConnectionUrl() const { return s.server->ConnectionUrl(); }

    SentMessageResult SendMessage(const std::string& text);
    void RequestHistory();  // by itself it comes once for each connection, and the count every few seconds
    void RequestConnectionCount();

    const std::vector<ChatMessage>& CachedMessages() const { return messages; }  // oldest first, each id once
    Json GetPlayerProfile(const std::string& playerId) const;  // of one who joined or left; null when it isn't known
    int ConnectedPlayerCount = 0;

    Event<> OnMessageCacheChanged;  // not before the history is there
    void HandleUpdate(float elapsedSeconds) override;

private:
    void Forget();
    void OnMessageReceived(const GMChatMessage& received);
    void OnHistoryReceived(const std::vector<GMChatMessage>& history);
    void TakeCount(const ChatMessage& count);
    void TakeStatus(const ChatMessage& status);
    void Take(ChatMessage message);
    void Confirm(const ChatMessage& own);
    void Insert(ChatMessage message);
    ChatMessage* Find(const std::string& messageId);

    const Surroundings s;
    ChatSettingsData settings;
    std::string clanId;
    bool connectionCompleted = false;
    std::vector<ChatMessage> messages;
    std::map<std::string, Json> playerProfiles;
    std::map<std::string, std::vector<ChatMessage>> earlyStatuses;  // of messages that are still to come
    SendingLimits sent, confirmed;                                  // here; by the server, from other devices too
    std::vector<std::string> unanswered, lost;                      // texts of this connection; of those before it
    float connectionRefreshTimer = 0;
};
