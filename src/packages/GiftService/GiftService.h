#pragma once
#include "IGiftService.h"
#include "packages/gamemanager/GMGiftService.h"

// Gifts between players, by way of the game server.  After a change of account, answers for the former player count as
// failures.
class GiftService : public IGiftService {
public:
    GiftService(Ref<GMGiftService> server, std::function<std::string()> playerId)
        : server(server),
          playerId(std::move(playerId)) {}

    Task<std::vector<InboxEntry>> GetInbox() override;
    Task<std::vector<bool>> AcceptGifts(std::vector<InboxEntry> entries) override;
    Task<bool> SendGift(std::string senderName, Json payload, std::string recipient);

    // How a gift travels; requests for gifts hold one, too.
    static Json Wrapped(const std::string& senderId, const std::string& senderName, const Json& payload);
    static std::optional<InboxEntry> Unwrapped(const GiftAssignmentDataModel& gift);  // none: it is no gift

private:
    Ref<GMGiftService> server;
    const std::function<std::string()> playerId;
};
