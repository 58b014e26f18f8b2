#pragma once
#include "GmTypes.h"
#include "ServiceBase.h"

struct BannedWordsResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.moderation.profanity-filter-settings.v1+json";
    std::map<std::string, std::vector<std::string>> data;  // by language, or by the name of a word list

    void Describe(Fields& fields) { fields("data", data).Required(); }
};

// The word lists of the server, and reports about what other players have written.  A report carries the text as it
// was written and as the word filter shows it.  Nothing here throws: look at an answer's WasError.
class GMModerationService {
public:
    GMModerationService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    Task<BannedWordsResponse> GetBannedWordsAsync();
    Task<SimpleResponse> PostReportPlayerAsync(std::string playerId, std::string playerName,
                                               std::string filteredPlayerName);
    Task<SimpleResponse> PostReportClanAsync(std::string clanId, std::string clanName, std::string filteredClanName,
                                             std::string clanDescription, std::string filteredClanDescription);
    Task<SimpleResponse> PostReportChatMessageAsync(std::string messageId, std::string message,
                                                    std::string filteredMessage);

private:
    Task<SimpleResponse> PostReportResourceAsync(std::string resourceId, std::string resourceType, Json resourceData,
                                                 Json filteredResourceData);

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
