#include "GMModerationService.h"

Task<BannedWordsResponse> GMModerationService::GetBannedWordsAsync() {
    return serviceBase->PerformOnline<BannedWordsResponse>(
        onlineAuthenticator, {.Key = RouteKeys::GetBannedWords,
                              .Url = serviceBase->HttpDomain() + "/moderation/banned-words",
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {BannedWordsResponse::AcceptHeader}});
}

Task<SimpleResponse> GMModerationService::PostReportPlayerAsync(std::string playerId, std::string playerName,
                                                                std::string filteredPlayerName) {
    return PostReportResourceAsync(playerId, "player", playerName, filteredPlayerName);
}

Task<SimpleResponse> GMModerationService::PostReportClanAsync(std::string clanId, std::string clanName,
                                                              std::string filteredClanName, std::string clanDescription,
                                                              std::string filteredClanDescription) {
    return PostReportResourceAsync(clanId, "clan", {{"name", clanName}, {"description", clanDescription}},
                                   {{"name", filteredClanName}, {"description", filteredClanDescription}});
}

Task<SimpleResponse> GMModerationService::PostReportChatMessageAsync(std::string messageId, std::string message,
                                                                     std::string filteredMessage) {
    return PostReportResourceAsync(messageId, "message", message, filteredMessage);
}

Task<SimpleResponse> GMModerationService::PostReportResourceAsync(std::string resourceId, std::string resourceType,
                                                                  Json resourceData, Json filteredResourceData) {
    const Json report = {{"resource_id", resourceId},
                         {"resource_type", resourceType},
                         {"resource_data", resourceData},
                         {"resource_data_filtered", filteredResourceData}};
    return serviceBase->PerformOnline<SimpleResponse>(
        onlineAuthenticator, {.Key = RouteKeys::PostReportResource,
                              .Method = MethodType::POST,
                              .Url = serviceBase->HttpDomain() + "/moderation/reports",
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {"application/vnd.vantrel.moderation.report.v1+json"},
                              .ExpectedErrors = {409, 422},
                              .OutboundContentType = "application/vnd.api+json",
                              .Body = PrintJson(report)});
}
