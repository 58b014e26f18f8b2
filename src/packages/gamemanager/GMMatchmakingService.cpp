#include "GMMatchmakingService.h"

#include "UrlEncoder.h"

static constexpr auto opponentType = "application/vnd.vantrel.matchmaking.opponent.v1+json";
static constexpr auto opponentResultsType = "application/vnd.vantrel.matchmaking.opponent-results.v1+json";

Task<std::optional<MatchmakingOpponentResponse>> GMMatchmakingService::Register(const std::string& group,
                                                                                int intParam01, int intParam02,
                                                                                const std::string& strParam01,
                                                                                bool boolParam01) {
    MatchmakingOpponentData entry{"", "", group, intParam01, intParam02, strParam01, boolParam01};
    return Send(MethodType::PUT, "me", ToJson(entry, storedStyle), {403});
}

Task<std::optional<MatchmakingOpponentResponse>>
GMMatchmakingService::Update(const std::string& id, const std::string& operation, const std::string& field, int value) {
    Json change = {{"op", operation}, {"field", field}, {"value", value}};
    return Send(MethodType::PATCH, id, {{"operations", Json::array({change})}}, {403, 404});
}

Task<std::optional<MatchmakingOpponentResponse>>
GMMatchmakingService::Send(MethodType method, const std::string& entry, Json data, std::vector<int> expectedErrors) {
    RouteDefinition route{.Method = method,
                          .Url = OpponentsUrl() + "/" + UrlEncode(entry),
                          .Auth = AuthType::SessionAuth,
                          .AcceptHeader = {opponentType},
                          .ExpectedErrors = std::move(expectedErrors),
                          .OutboundContentType = opponentType,
                          .Body = PrintJson({{"data", std::move(data)}})};
    return serviceBase->PerformIfOnline<MatchmakingOpponentResponse>(onlineAuthenticator, std::move(route));
}

Task<std::optional<MatchmakingOpponentResultsResponse>>
GMMatchmakingService::GetOpponents(const std::string& group, int size, const MatchmakingFilters& filters) {
    HttpQueryStringCollection query;
    query.Add("group", group).Add("size", std::to_string(size));
    const std::pair<const char*, const std::string&> optional[] = {{"intParam01", filters.intParam01Filter},
                                                                   {"intParam02", filters.intParam02Filter},
                                                                   {"strParam01", filters.strParam01Filter},
                                                                   {"boolParam01", filters.boolParam01Filter}};
    for (auto& [name, filter] : optional)
        if (!filter.empty()) query.Add(name, filter);
    RouteDefinition route{.Url = OpponentsUrl() + "?" + query.ToText(),
                          .Auth = AuthType::SessionAuth,
                          .AcceptHeader = {opponentResultsType},
                          .ExpectedErrors = {403}};
    return serviceBase->PerformIfOnline<MatchmakingOpponentResultsResponse>(onlineAuthenticator, std::move(route));
}
