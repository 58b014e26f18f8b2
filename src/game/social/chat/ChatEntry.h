#pragma once
#include "game/save/models/social/ServerPlayerProfile.h"
#include "packages/ChatService/ChatMessage.h"
#include "packages/gamemanager/ClanModels.h"

ENUM(ChatEntryType, eChat, eSystem, eGiftRequest);

// A line of the clan's chat: what a member has written, a notice about one, or his request for lives.
struct ChatEntry {
    ChatEntryType type;
    std::string id;               // a member's next request for lives has that of his last one, and so takes its place
    std::uint64_t timeStamp = 0;  // in milliseconds since 1970
    ServerPlayerProfile author;
    bool isOwn = false, isAuthorMember = false;
    ChatMessage message;           // of the first two types
    ClanGiftRequestModel request;  // of the last
};

std::string TextOfAge(std::uint64_t timeStamp);  // "09:12", "3d"
