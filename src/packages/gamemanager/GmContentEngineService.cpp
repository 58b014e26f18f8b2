#include "GmContentEngineService.h"

#include "packages/serialisation/Serialisation.h"

// Only the index must have the media type that was asked for.  For all else the type stands in the header alone: an
// event's content has that of the event's own kind, and a server may call the rest plain JSON.
template<class T> Task<T> GmContentEngineService::Get(RouteKeys key, std::string link) {
    return serviceBase->PerformOnline<T>(
        onlineAuthenticator,
        {.Key = key, .Url = std::move(link), .Auth = AuthType::SessionAuth, .Headers = {{"Accept", T::AcceptHeader}}});
}

Task<ContentEngineResponse> GmContentEngineService::GetContent() {
    return serviceBase->PerformOnline<ContentEngineResponse>(onlineAuthenticator,
                                                             {.Key = RouteKeys::GetAllContent,
                                                              .Url = serviceBase->HttpDomain() + "/contentengine",
                                                              .Auth = AuthType::SessionAuth,
                                                              .AcceptHeader = {ContentEngineResponse::AcceptHeader}});
}

Task<EventContentResponse> GmContentEngineService::GetEventContent(std::string link, std::string acceptedTypes) {
    if (!acceptedTypes.empty()) acceptedTypes += ',';
    acceptedTypes += EventContentResponse::AcceptHeaderEventAnalyticsContent;
    return serviceBase->PerformOnline<EventContentResponse>(
        onlineAuthenticator, {.Key = RouteKeys::GetEventContent,
                              .Url = std::move(link),
                              .Auth = AuthType::SessionAuth,
                              .Headers = {{"Accept", acceptedTypes},
                                          {"X-scale", gameManagerConfig.Scale},
                                          {"Accept-Language", gameManagerConfig.DefaultLanguage}}});
}

Task<EventPlayerDataResponse> GmContentEngineService::GetPlayerData(std::string link) {
    return Get<EventPlayerDataResponse>(RouteKeys::GetEventPlayerData, std::move(link));
}

Task<OTAContentResponse> GmContentEngineService::GetOTAContent(std::string link) {
    auto answer = co_await Get<OTAContentResponse>(RouteKeys::GetOTAContent, std::move(link));
    try {
        if (!answer.WasError) answer.ReadData();
    } catch (const DataError& error) { answer = BuildErrorResponse<OTAContentResponse>(0, error.what()); }
    co_return answer;
}

Task<bool> GmContentEngineService::PutEventTerminated(DateTime terminatedAt, bool hasCompletedEvent, std::string link) {
    const DateTime inWholeSeconds = DateTime::FromEpochSeconds(terminatedAt.ToEpochSeconds());
    PutEventTerminatedRequest request{inWholeSeconds.ToText(), hasCompletedEvent};
    auto answer = co_await serviceBase->PerformOnline<SimpleResponse>(
        onlineAuthenticator, {.Key = RouteKeys::PutEventTerminated,
                              .Method = MethodType::PUT,
                              .Url = std::move(link),
                              .Auth = AuthType::SessionAuth,
                              .OutboundContentType = PutEventTerminatedRequest::ContentType,
                              .Body = Serialize(request)});
    co_return !answer.WasError;
}

Task<EventRewardsResponse> GmContentEngineService::GetEventRewards(std::string link) {
    return Get<EventRewardsResponse>(RouteKeys::GetEventRewards, std::move(link));
}
Task<EventRewardResponse> GmContentEngineService::GetEventReward(std::string link) {
    return Get<EventRewardResponse>(RouteKeys::GetEventReward, std::move(link));
}
Task<EventGoalsResponse> GmContentEngineService::GetEventGoals(std::string link) {
    return Get<EventGoalsResponse>(RouteKeys::GetEventGoals, std::move(link));
}
Task<EventGoalResponse> GmContentEngineService::GetEventGoal(std::string link) {
    return Get<EventGoalResponse>(RouteKeys::GetEventGoal, std::move(link));
}
Task<EventTiersResponse> GmContentEngineService::GetEventTiers(std::string link) {
    return Get<EventTiersResponse>(RouteKeys::GetEventTiers, std::move(link));
}
Task<EventTierResponse> GmContentEngineService::GetEventTier(std::string link) {
    return Get<EventTierResponse>(RouteKeys::GetEventTier, std::move(link));
}
