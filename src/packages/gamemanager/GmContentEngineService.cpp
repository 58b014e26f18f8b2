#include "GmContentEngineService.h"

#include "packages/serialisation/Serialisation.h"

template<class T> Task<T> GmContentEngineService::Get(RouteKeys key, std::string link) {
    return serviceBase->PerformOnline<T>(
        onlineAuthenticator,
        {.Key = key, .Url = std::move(link), .Auth = AuthType::SessionAuth, .AcceptHeader = {T::AcceptHeader}});
}

Task<ContentEngineResponse> GmContentEngineService::GetContent() {
    return Get<ContentEngineResponse>(RouteKeys::GetAllContent, serviceBase->HttpDomain() + "/contentengine");
}

// The answer has the media type of the event's own kind, so the accepted types stand only in the header.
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
