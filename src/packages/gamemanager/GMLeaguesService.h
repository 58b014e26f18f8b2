#pragma once
#include "GmTypes.h"
#include "ServiceBase.h"

// A league is a contest of limited time in which each player competes within a group.
struct LeagueResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.teams.league.v2+json";
    std::string startAt, endAt;
    std::vector<GenericLink> links;

    void Describe(Fields& fields) {
        fields("startAt", startAt).Required();
        fields("endAt", endAt).Required();
        fields("links", links).Required();
    }
};

// The player's group in a league.
struct MyTeamResponse : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.teams.team.v2+json";
    std::optional<int> playerRank, participantsAtStartNumber;
    std::vector<GenericLink> links;

    std::string TeamLeaderboard() const { return FindLink(links, "team-leaderboard"); }  // the address of its ranks
    void Describe(Fields& fields) {
        fields("playerRank", playerRank);
        fields("participantsAtStartNumber", participantsAtStartNumber);
        fields("links", links).Required();
    }
};

ENUM(LeagueRegistrationStatus, Success, Failed, FailedLeaderboardEnded);

struct LeagueRegistrationResponse : BaseResponseWithErrors {
    LeagueRegistrationStatus GetStatus() const;
};

// Reads leagues on the game server, and enters the player in them.  All addresses come from records of the server.
// Nothing here throws or is kept: look at an answer's WasError.
class GMLeaguesService {
public:
    GMLeaguesService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    // Each takes the league's own address.
    Task<LeagueResponse> GetLeague(std::string leagueUrl);
    Task<MyTeamResponse> GetMyTeam(std::string leagueUrl);
    Task<LeagueRegistrationResponse> PutRegistration(std::string leagueUrl);

private:
    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
