/*
 * Reads and writes the player's scores, and finds, checks, joins and ranks leaderboards. Reads go
 * through Get, which takes the Accept header from the model it returns, while the two writes build
 * their own requests. The scores' address is made from the current player's id; calls on a single
 * board start from a URL that the caller supplies and add their own path to it. Joining can first
 * fetch the board's metadata and compare its dates with the time service.
 */
#include "GMLeaderboardService.h"

#include "UrlEncoder.h"
#include "packages/CommunicationServices/Http/HttpDate.h"

// Both bounds are exclusive: a board from 10:00 to 12:00 is active at 11:00, but not at exactly
// 10:00 or 12:00. An empty end means that it never closes, whereas an end that is present but
// unreadable makes it inactive, as does a missing or unreadable start.
bool LeaderboardMetadataModel::IsActive(DateTime now) const {
    auto start = ParseHttpDate(start_at), end = ParseHttpDate(end_at);
    return start && now > *start && (end_at.empty() || (end && now < *end));
}

// T must be a response model with a static AcceptHeader. The expected errors are statuses that the
// caller regards as ordinary outcomes of this request.
template<class T> Task<T> GMLeaderboardService::Get(RouteKeys key, std::string url, std::vector<int> expectedErrors) {
    return serviceBase->PerformOnline<T>(onlineAuthenticator, {.Key = key,
                                                               .Url = std::move(url),
                                                               .Auth = AuthType::SessionAuth,
                                                               .AcceptHeader = {T::AcceptHeader},
                                                               .ExpectedErrors = std::move(expectedErrors)});
}

// ---- Scores ----

std::string GMLeaderboardService::ScoresUrl() const {
    // The id is read anew for each request, so the address follows a change of account.
    return serviceBase->HttpDomain() + "/player-scores/" + UrlEncode(onlineAuthenticator->Id());
}

Task<PlayerScoresModel> GMLeaderboardService::GetPlayerScores() {
    return Get<PlayerScoresModel>(RouteKeys::GetPlayerScores, ScoresUrl());
}

Task<SimpleResponse> GMLeaderboardService::PutPlayerScores(std::map<std::string, int> data, std::string clan) {
    PlayerScoresModel request;
    // The map holds each score type once and in key order, so {"b": 2, "a": 5} is sent as a, then
    // b.
    for (auto& [type, value] : data) request.scores.push_back({type, value});
    request.clan = std::move(clan);
    return serviceBase->PerformOnline<SimpleResponse>(onlineAuthenticator,
                                                      {.Key = RouteKeys::PutPlayerScores,
                                                       .Method = MethodType::PUT,
                                                       .Url = ScoresUrl(),
                                                       .Auth = AuthType::SessionAuth,
                                                       .AcceptHeader = {PlayerScoresModel::AcceptHeader},
                                                       .OutboundContentType = PlayerScoresModel::AcceptHeader,
                                                       .Body = PrintJson(ToJson(request))});
}

// ---- Boards ----

Task<FlushingLeaderboardModel> GMLeaderboardService::GetFlushingLeaderboard(std::string countryCode) {
    // An empty country code selects the worldwide board; "US" gives a path ending in /flushing/US.
    const std::string region = countryCode.empty() ? "global" : UrlEncode(countryCode);
    return Get<FlushingLeaderboardModel>(RouteKeys::GetFlushingLeaderboard,
                                         serviceBase->HttpDomain() + "/player-scores/leaderboards/flushing/" + region);
}

Task<LeaderboardsListModel> GMLeaderboardService::GetLeaderboardsList() {
    return Get<LeaderboardsListModel>(RouteKeys::GetLeaderboards,
                                      serviceBase->HttpDomain() + "/player-scores/leaderboards");
}

Task<LeaderboardMetadataModel> GMLeaderboardService::GetLeaderboardMetadata(std::string url) {
    return Get<LeaderboardMetadataModel>(RouteKeys::GetLeaderboardMetadata, std::move(url), {404});
}

Task<bool> GMLeaderboardService::IsLeaderboardActive(std::string url) {
    LeaderboardMetadataModel metadata = co_await GetLeaderboardMetadata(std::move(url));
    // A failed request counts as inactive, so a caller cannot tell a closed board from one whose
    // metadata could not be fetched.
    co_return !metadata.WasError && metadata.IsActive(timeService->UtcNow());
}

Task<SimpleResponse> GMLeaderboardService::PostPlayerToLeaderboard(std::string url, bool checkIfLeaderboardActive) {
    // Offline, the check is skipped: it would fail and be reported as an inactive board, hiding
    // the real cause. The post below then gives its own answer. The URL is copied into the check,
    // since the post still needs it.
    if (checkIfLeaderboardActive && onlineAuthenticator->AuthenticatedAndOnline() && !co_await IsLeaderboardActive(url))
        co_return BuildErrorResponse<SimpleResponse>(inactiveLeaderboard, "The leaderboard is not active");
    co_return co_await serviceBase->PerformOnline<SimpleResponse>(onlineAuthenticator,
                                                                  {.Key = RouteKeys::PostPlayerToLeaderboard,
                                                                   .Method = MethodType::POST,
                                                                   .Url = url + "/players",
                                                                   .Auth = AuthType::SessionAuth,
                                                                   .ExpectedErrors = {404, 422}});
}

Task<LeaderboardRanksModel> GMLeaderboardService::GetLeaderboardRanks(std::string url, LeaderboardRanksQuery query) {
    HttpQueryStringCollection parameters;
    if (query.recordsSize) parameters.Add("records_size", std::to_string(*query.recordsSize));
    if (!query.bucketId.empty()) parameters.Add("bucket", query.bucketId);
    // Accepts both a board's address and its ranks address: "/boards/7" becomes "/boards/7/ranks",
    // and one that already ends so stays as it is. The path must be complete before WithQuery adds
    // the parameters.
    if (query.appendRanks && !url.ends_with("/ranks")) url += "/ranks";
    return Get<LeaderboardRanksModel>(RouteKeys::GetLeaderboardRanks, WithQuery(url, parameters), {404});
}

Task<LeaderboardRanksModel> GMLeaderboardService::GetLeaderboardRanksAroundMe(std::string url,
                                                                              std::optional<int> ranksCount) {
    HttpQueryStringCollection parameters;
    // Tests whether a count was given, not its value, so 0 is sent as records_size=0, and only an
    // absent count leaves the parameter out.
    if (ranksCount) parameters.Add("records_size", std::to_string(*ranksCount));
    // The suffix is added without a test, so this needs the board's own address: one ending in
    // /ranks would become /ranks/ranks_around_me.
    return Get<LeaderboardRanksModel>(RouteKeys::GetLeaderboardRanksAroundMe,
                                      WithQuery(url + "/ranks_around_me", parameters), {404, 422});
}
