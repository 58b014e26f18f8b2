#pragma once
#include "base/Base.h"

// A gift from another player, as the server holds it.  All of it is outside input.
struct InboxEntry {
    Json Payload;  // {"rewardType": 8, "giftID": 17}
    std::string senderName = {}, senderPlayerId = {};
    std::string customProfileData = {};  // the sender's ServerPlayerProfile, as JSON text
    std::vector<std::string> GmGiftAssignmentIds = {};
};

// The server's inbox.  Every call ends, and none throws.  An answer that comes after a change of account is a failure:
// its gifts are another player's.
class IGiftService : public Tracked {
public:
    virtual Task<std::vector<InboxEntry>> GetInbox() = 0;  // one entry for each gift; empty after a failure
    // Removes the entries on the server.  Says for each, in order, whether it did; empty after a failure.
    virtual Task<std::vector<bool>> AcceptGifts(std::vector<InboxEntry> entries) = 0;
};
