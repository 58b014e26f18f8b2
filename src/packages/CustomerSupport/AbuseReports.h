#pragma once
#include "CustomerSupportService.h"
#include "packages/TimeService/ITimeProvider.h"
#include "packages/gamemanager/Responses.h"

class GMModerationService;
class GMPlayerProfileService;

ENUM(ReportResult, Success, ErrorReportBanActive, ErrorMissingData, ErrorAlreadyReported, ErrorUnprocessableId,
     ErrorGeneric);

// Reports about what other players have written.  Once the game server has taken a report, a conversation with support
// opens about it, under an identity of its own.  "Filtered" is a text as the word filter shows it.
class AbuseReports : public IService {
public:
    struct Surroundings {
        Ref<GMModerationService> moderation;
        Ref<GMPlayerProfileService> profiles;  // which know whether the player may report
        Ref<ICustomerSupportProvider> provider;
        Ref<ITimeProvider> time;
        std::function<std::string()> playerId;
    };
    explicit AbuseReports(Surroundings surroundings) : s(std::move(surroundings)) {}

    struct Text {
        std::string written, filtered;
    };
    Task<ReportResult> ReportPlayerNameAsync(std::string playerId, Text name, std::string message);
    Task<ReportResult> ReportClanNameOrDescriptionAsync(std::string clanId, Text name, Text description);
    Task<ReportResult> ReportClanChatMessageAsync(std::string messageId, std::string clanId, std::string senderPlayerId,
                                                  Text message, bool flagged);

private:
    struct Report {
        std::vector<std::string> required;  // what must not be empty
        std::function<Task<SimpleResponse>()> send;
        std::map<std::string, std::string> metadata;
        std::string tag, message;
    };
    Task<ReportResult> File(Report report);
    Task<bool> IsUserBannedFromReportAsync();
    void OpenConversation(const Report& report);

    const Surroundings s;
};
