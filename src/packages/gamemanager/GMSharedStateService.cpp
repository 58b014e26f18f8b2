/*
 * Builds the routes for creating, listing, updating and deleting shared states. The template
 * methods in the header supply data already turned into JSON, so these builders need not know the
 * game's type. Deletion has no such data and is performed here directly.
 */
#include "GMSharedStateService.h"

#include "UrlEncoder.h"

static constexpr auto sharedStateType = "application/vnd.vantrel.player-shared-states.state.v1+json";
static constexpr auto sharedStateListType = "application/vnd.vantrel.player-shared-states.state-list.v1+json";

std::vector<std::string> SharedStateResponseRelationships::GetPlayerIds() const {
    std::vector<std::string> ids;
    // Keeps the order of the links and any duplicates; no links give an empty list.
    for (const SharedStateResponsePlayerLink& link : playerLinks) ids.push_back(link.data.meta.playerId);
    return ids;
}

RouteDefinition GMSharedStateService::CreateRoute(const std::string& channel, const std::vector<std::string>& playerIds,
                                                  Json data) const {
    // The two external id members are sent as explicit nulls, and an empty playerIds as an empty
    // list.
    return {.Method = MethodType::POST,
            .Url = StatesUrl(),
            .Auth = AuthType::SessionAuth,
            .AcceptHeader = {sharedStateType},
            .ExpectedErrors = {403},
            .OutboundContentType = sharedStateType,
            .Body = PrintJson({{"channel", channel},
                               {"externalId", nullptr},
                               {"sharedStateData", std::move(data)},
                               {"playerLinkExternalIds", nullptr},
                               {"linkedPlayers", playerIds}})};
}

RouteDefinition GMSharedStateService::ListRoute(const std::string& channel, int pageOffset, int pageLimit) const {
    // The channel is encoded because it may hold characters that would end the parameter. Channel
    // duel with offset 20 and limit 10 gives ?channel=duel&page[offset]=20&page[limit]=10.
    return {.Url = fmt::format("{}?channel={}&page[offset]={}&page[limit]={}", StatesUrl(), UrlEncode(channel),
                               pageOffset, pageLimit),
            .Auth = AuthType::SessionAuth,
            .AcceptHeader = {sharedStateListType},
            .ExpectedErrors = {403}};
}

// The server takes an update in the form of a whole answer.
RouteDefinition GMSharedStateService::UpdateRoute(const std::string& stateId, Json data) const {
    Json attributes = {{"externalId", nullptr}, {"sharedStateData", std::move(data)}};
    // The id in the body is null; the state to change is named by the URL alone.
    Json state = {{"attributes", attributes}, {"id", nullptr}, {"meta", nullptr}, {"relationships", nullptr}};
    return {.Method = MethodType::PATCH,
            .Url = StatesUrl() + "/" + UrlEncode(stateId),
            .Auth = AuthType::SessionAuth,
            .AcceptHeader = {sharedStateType},
            .ExpectedErrors = {403, 404},
            .OutboundContentType = sharedStateType,
            .Body = PrintJson({{"data", state},
                               {"WasError", false},
                               {"StatusCode", 0},
                               {"ResponseContentType", nullptr},
                               {"ErrorMessage", nullptr},
                               {"Headers", nullptr}})};
}

Task<std::optional<SimpleResponse>> GMSharedStateService::DeleteSharedState(const std::string& stateId) {
    // stateId is read while the route is built, before the task is returned, so the caller's
    // string need not outlive the call.
    return Perform<SimpleResponse>({.Method = MethodType::DELETE,
                                    .Url = StatesUrl() + "/" + UrlEncode(stateId),
                                    .Auth = AuthType::SessionAuth,
                                    .ExpectedErrors = {403, 404}});
}
