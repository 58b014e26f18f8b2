/*
 * Reads clan leaderboards and enters clans in them, one HTTP call per method and each under the
 * player's session. Two calls build their address from the server's domain, while GetClanRanks and
 * PostRegisterClanToLeaderboard take a whole address from the caller.
 */
#include "GMClansLeaderboardsService.h"

#include "UrlEncoder.h"

Task<ClanLeaderboardsModel> GMClansLeaderboardsService::GetAllClanLeaderboards() {
    return serviceBase->PerformOnline<ClanLeaderboardsModel>(
        onlineAuthenticator, {.Key = RouteKeys::GetClanLeaderboards,
                              .Url = serviceBase->HttpDomain() + "/player-scores/clan-ranks/leaderboards",
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {ClanLeaderboardsModel::AcceptHeader}});
}

// Both flushing calls end here. The season is put in as it stands, so it must bring its own slash:
// for clan 7f, "" gives flushing/7f and "/global" gives flushing/global/7f. The address is built
// before this returns. As a coroutine it could outlive the string behind clanUuid, which belongs
// to the calling method.
Task<ClansFlushingLeaderboardModel> GMClansLeaderboardsService::Join(const char* season, const std::string& clanUuid) {
    return serviceBase->PerformOnline<ClansFlushingLeaderboardModel>(
        onlineAuthenticator, {.Key = RouteKeys::PostClansFlushingLeaderboard,
                              .Method = MethodType::POST,
                              .Url = fmt::format("{}/player-scores/clan-ranks/flushing{}/{}", serviceBase->HttpDomain(),
                                                 season, UrlEncode(clanUuid)),
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {ClansFlushingLeaderboardModel::AcceptHeader}});
}

Task<ClanRanksModel> GMClansLeaderboardsService::GetClanRanks(std::string url, std::optional<int> recordsSize) {
    HttpQueryStringCollection parameters;
    // Without a size the parameter is left out, not sent as 0.
    if (recordsSize) parameters.Add("records_size", std::to_string(*recordsSize));
    return serviceBase->PerformOnline<ClanRanksModel>(onlineAuthenticator,
                                                      {.Key = RouteKeys::GetClanRanks,
                                                       .Url = WithQuery(url, parameters),
                                                       .Auth = AuthType::SessionAuth,
                                                       .AcceptHeader = {ClanRanksModel::AcceptHeader}});
}

Task<SimpleResponse> GMClansLeaderboardsService::PostRegisterClanToLeaderboard(std::string url) {
    // Neither a body nor a clan id is added, so the address alone has to say which leaderboard is
    // meant.
    return serviceBase->PerformOnline<SimpleResponse>(onlineAuthenticator,
                                                      {.Key = RouteKeys::PostRegisterClanToLeaderboard,
                                                       .Method = MethodType::POST,
                                                       .Url = std::move(url),
                                                       .Auth = AuthType::SessionAuth});
}
