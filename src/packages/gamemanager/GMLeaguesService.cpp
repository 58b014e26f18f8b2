#include "GMLeaguesService.h"

static constexpr int leaderboardEnded = 2000;  // the server's number for it

LeagueRegistrationStatus LeagueRegistrationResponse::GetStatus() const {
    if (!WasError) return LeagueRegistrationStatus::Success;
    const Error* error = GetFirstError();
    return error && error->clientCode == leaderboardEnded ? LeagueRegistrationStatus::FailedLeaderboardEnded
                                                          : LeagueRegistrationStatus::Failed;
}

Task<LeagueResponse> GMLeaguesService::GetLeague(std::string leagueUrl) {
    return serviceBase->PerformOnline<LeagueResponse>(onlineAuthenticator,
                                                      {.Key = RouteKeys::GetLeague,
                                                       .Url = std::move(leagueUrl),
                                                       .Auth = AuthType::SessionAuth,
                                                       .AcceptHeader = {LeagueResponse::AcceptHeader}});
}

Task<MyTeamResponse> GMLeaguesService::GetMyTeam(std::string leagueUrl) {
    return serviceBase->PerformOnline<MyTeamResponse>(onlineAuthenticator,
                                                      {.Key = RouteKeys::GetLeagueMyTeam,
                                                       .Url = leagueUrl + "/my-team",
                                                       .Auth = AuthType::SessionAuth,
                                                       .AcceptHeader = {MyTeamResponse::AcceptHeader}});
}

Task<LeagueRegistrationResponse> GMLeaguesService::PutRegistration(std::string leagueUrl) {
    return serviceBase->PerformOnline<LeagueRegistrationResponse>(onlineAuthenticator,
                                                                  {.Key = RouteKeys::PutLeagueRegistration,
                                                                   .Method = MethodType::PUT,
                                                                   .Url = leagueUrl + "/registration",
                                                                   .Auth = AuthType::SessionAuth});
}
