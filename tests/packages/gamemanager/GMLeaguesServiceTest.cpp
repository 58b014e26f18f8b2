/*
 * Checks that a player can join the practice league and find their own row through the team's
 * leaderboard, and that failed registrations and incomplete leagues are reported as such. The
 * team's answer leads to the address of the ranks.
 */
#include "DevicesTest.h"

namespace {
struct LeagueClient : DevicesTest {
    Device phone;
    const std::string practice = "https://api.brevlin.test/teams/leagues/practice";
    LeagueClient() {
        Launch(phone);
        LogIn(phone);
    }
    GMLeaguesService& Client() { return phone.game->LeaguesService; }
};
}

TEST_F(LeagueClient, CompetesInAGroup) {
    LeagueResponse league = Await(Client().GetLeague(practice));
    EXPECT_LE(DateTime::FromText(league.startAt), UtcNow());
    EXPECT_GT(DateTime::FromText(league.endAt), UtcNow());
    EXPECT_EQ(Await(Client().PutRegistration(practice)).GetStatus(), LeagueRegistrationStatus::Success);
    MyTeamResponse team = Await(Client().GetMyTeam(practice));
    LeaderboardRanksModel ranks = Await(phone.game->LeaderboardService.GetLeaderboardRanks(team.TeamLeaderboard()));
    // Ranks count from 1 and rows from 0, so rank 1 is looked up at index 0.
    EXPECT_TRUE(ranks.scores.at(team.playerRank.value() - 1).currentPlayer);
}

TEST_F(LeagueClient, TellsWhyARegistrationFailed) {
    using enum LeagueRegistrationStatus;
    // Code 2000 counts when it is the first error; behind a 7 it gives plain Failed.
    struct Case {
        const char* body;
        LeagueRegistrationStatus status;
    } cases[] = {
        {R"({"errors": [{"clientCode": 2000}]})", FailedLeaderboardEnded},
        {R"({"errors": [{"clientCode": 7}, {"clientCode": 2000}]})", Failed},
        {R"({"errors": []})", Failed},
        {"<html>", Failed},
    };
    for (auto& [body, status] : cases) {
        server->Add({.status = 422, .body = body});
        EXPECT_EQ(Await(Client().PutRegistration(practice)).GetStatus(), status) << body;
    }
    // A league without an end is an error in spite of the status 200.
    server->Add({.status = 200, .body = R"({"startAt": "2026-03-01T12:00:00Z", "links": []})"});
    EXPECT_TRUE(Await(Client().GetLeague(practice)).WasError);
}
