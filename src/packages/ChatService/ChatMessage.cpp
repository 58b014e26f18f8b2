/*
 * Converts a chat message from the server's form into the game's and answers questions about its
 * kind. The type's name is mapped once, in the constructor; later calls of ChangeStatus alter only
 * the two flags.
 */
#include "ChatMessage.h"

using enum ChatMessageType;

static ChatMessageType TypeOf(const std::string& name) {
    static const std::map<std::string, ChatMessageType> types = {
        {"PLAYER", Player},
        {"ADMIN:CONNECTION_COUNT", AdminConnectionCount},
        {"ADMIN:CLAN_PLAYER_JOINED", AdminClanPlayerJoined},
        {"ADMIN:CLAN_PLAYER_LEFT", AdminClanPlayerLeft},
        {"ADMIN:CLAN_PLAYER_KICKED", AdminClanPlayerKicked},
        {"ADMIN:MESSAGE_FLAGGED", AdminMessageFlagged},
        {"ADMIN:MESSAGE_UNFLAGGED", AdminMessageUnflagged},
        {"ADMIN:MESSAGE_HIDDEN", AdminMessageHidden},
        {"ADMIN:MESSAGE_UNHIDDEN", AdminMessageUnhidden},
    };
    auto type = types.find(name);
    // A type that the table lacks becomes Unknown instead of an error.
    return type == types.end() ? Unknown : type->second;
}

ChatMessage::ChatMessage(const GMChatMessage& received)
    : MessageId(received.message_id),
      MessageType(TypeOf(received.message_type)),
      PlayerId(received.player_id),
      Message(received.message),
      TimeSent(received.time_sent),
      Flagged(received.flagged),
      Hidden(received.hidden) {}

// Reads one member of a message whose text is itself JSON. Plain text, JSON that is no object and
// an absent member all give null, so callers need not tell them apart.
Json ChatMessage::Body(const char* member) const try {
    const Json body = ParseJson(Message);
    return body.is_object() ? body.value(member, Json()) : Json();
} catch (const DataError&) { return nullptr; }

bool ChatMessage::IsAboutMembers() const {
    return MessageType == AdminClanPlayerJoined || MessageType == AdminClanPlayerLeft
           || MessageType == AdminClanPlayerKicked;
}

// Compares by the order of declaration, so the enum must keep the flagged and hidden kinds
// together, with no other kind between them.
bool ChatMessage::IsAboutMessage() const {
    return MessageType >= AdminMessageFlagged && MessageType <= AdminMessageUnhidden;
}

// Each status touches its own flag only: AdminMessageUnhidden clears Hidden and leaves Flagged,
// and any other kind changes neither.
void ChatMessage::ChangeStatus(ChatMessageType status) {
    if (status == AdminMessageFlagged || status == AdminMessageUnflagged) Flagged = status == AdminMessageFlagged;
    if (status == AdminMessageHidden || status == AdminMessageUnhidden) Hidden = status == AdminMessageHidden;
}
