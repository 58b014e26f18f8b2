#pragma once
#include "packages/gamemanager/GMChatService.h"

ENUM(ChatMessageType, Player, AdminConnectionCount, AdminClanPlayerJoined, AdminClanPlayerLeft, AdminClanPlayerKicked,
     AdminMessageFlagged, AdminMessageUnflagged, AdminMessageHidden, AdminMessageUnhidden, Unknown);

// A message of the clan's chat.  `Message` is what was sent, for reports; players are shown the `FilteredMessage`.
struct ChatMessage {
    std::string MessageId;
    ChatMessageType MessageType = ChatMessageType::Unknown;
    std::string PlayerId;  // who has written it, or whom it is about
    std::string Message, FilteredMessage;
    std::uint64_t TimeSent = 0;            // in milliseconds since 1970
    bool Flagged = false, Hidden = false;  // by moderation

    ChatMessage() = default;
    explicit ChatMessage(const GMChatMessage& received);

    // A notice about a player carries his profile, and one of moderation the id of a message.
    Json Body(const char* member) const;
    bool IsAboutMembers() const;
    bool IsAboutMessage() const;
    void ChangeStatus(ChatMessageType status);  // as moderation decides
};
