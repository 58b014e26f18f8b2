#pragma once
#include "ChatEntry.h"
#include "packages/ChatService/ChatService.h"

class ClanController;
class ClanLifeRequests;
class Player;
class PlayerProfileManager;

// Merges what the members of the player's clan have written with their requests for lives into the one log that the
// chat's page shows.  While the page is open, it also keeps the chat connected.
class ChatController : public Tracked {
public:
    static constexpr std::size_t MessageCharacterLimit = 500;  // in bytes

    struct Surroundings {
        ChatService& chat;
        ClanController& clans;
        ClanLifeRequests& lives;
        IOnlineAuthenticator& login;
        Player& player;
        std::function<ServerPlayerProfile()> ownProfile;
    };
    explicit ChatController(Surroundings surroundings);

    bool IsSwitchedOn() const;  // else the player sees no messages
    void SwitchOn(bool isOn);

    void Update(float seconds);  // each frame while the page is open
    bool IsOnline() const;
    bool HasLog() const { return s.chat.HasHistory() || !s.chat.CachedMessages().empty(); }
    int ConnectedPlayerCount() const { return s.chat.ConnectedPlayerCount; }
    std::vector<ChatEntry> ActiveItems() const;  // oldest first
    Event<> ChatUpdatedEvent;

    SentMessageResult SendMessage(const std::string& message);
    void ReportMessage(const std::string& messageId);  // from now on its text is not shown
    std::string TextOf(const ChatEntry& entry) const;  // of a message, as this player may see it

private:
    void Connect();
    void EndPause();
    void OnChatChanged();
    void OnLeftClan();
    void FollowMembers();
    std::optional<ServerPlayerProfile> FindAuthor(const std::string& playerId) const;
    void ForgetReportsOfOldMessages();

    const Surroundings s;
    Task<bool> attempt;
    float secondsUntilAttempt = 0, secondsBetweenAttempts = 1;
    std::string latestNotice;  // of who has joined or left
};
