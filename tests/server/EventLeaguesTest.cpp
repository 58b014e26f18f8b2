/*
 * Checks leagues that run for a limited time: neighbours gather points as the world's clock moves,
 * until the end fixes the board. Each test opens a league, registers players to learn the address
 * of their group's board, moves the clock and reads the scores. Groups can be made of any players
 * or of one clan, and whole clans can compete as well. The last test takes its rules from the
 * event's own content file.
 */
#include "packages/FileManagement/FileSystem.h"
#include "server/WorldTest.h"
#include "server/features/Leaderboards.h"

namespace {
struct EventLeagues : WorldTest {
    const DateTime starts = world->Now();
    Login me = NewPlayer();
    std::string league = "/teams/leagues/picnic-1";

    void Open(EventLeague rules) { OpenEventLeague(*world, "picnic-1", starts, starts + 24h * 3, rules); }
    void Wait(Duration duration) {
        world->AdvanceClock(duration);
        // The answer to the earlier login is sent back as the request, which brings back the same
        // player with a new token.
        me = Login(Send("POST /players/login", PrintJson(me.answer)).body);  // the token may have expired
    }
    Json Ask(const Login& player, const std::string& route, const std::string& body = "") {
        // Links in answers are whole addresses, but Send wants a route, so the host is cut off; a
        // plain route stays as it is.
        Answer answer = Send(Replaced(route, "https://api.brevlin.test", ""), body, player.bearer);
        EXPECT_LT(answer.status, 300) << route << " " << PrintJson(answer.body);
        return answer.body;
    }
    void Report(const Login& player, int points, const std::string& clan = "") {
        const Json scores = Json::array({{{"type", "picnic-1"}, {"value", points}}});
        Ask(player, "PUT /player-scores/" + player.id, PrintJson({{"scores", scores}, {"clan", clan}}));
    }
    std::string Register(const Login& player) {  // gives the address of the group's board
        Ask(player, "PUT " + league + "/registration");
        return Ask(player, "GET " + league + "/my-team")["links"][0]["href"];
    }
    std::vector<int> Scores(const Login& player, const std::string& board) {
        std::vector<int> scores;
        // 100 rows are enough for a whole group, as the largest one opened here has 50 players.
        for (const Json& row : Ask(player, "GET " + board + "/ranks?records_size=100")["scores"])
            scores.push_back(row["rankedScore"]);
        return scores;
    }
    std::string AnyClan() { return *world->db.Value<std::string>("SELECT clan FROM score_clans GROUP BY clan"); }
};
}

TEST_F(EventLeagues, NeighboursPlayUntilTheEndAtPacesOfTheirOwn) {
    Open({.players = 50, .leastPerDay = 20, .mostPerDay = 260, .step = 4});
    const std::string board = Register(me);
    EXPECT_EQ(Register(NewPlayer()), board);
    Wait(12h);
    const std::vector<int> early = Scores(me, board);
    ASSERT_EQ(early.size(), 44u);
    // Row 20 is near the middle of the 44. If it has 40 points, the first must have more than 80,
    // which equal paces would not give.
    EXPECT_GT(early.front(), 2 * early[20]);

    // 12 and 11 hours make 23, so the 150 points are compared with what the neighbours did within
    // one day.
    Wait(11h);
    Report(me, 150);  // what ten levels a day bring
    const std::vector<int> late = Scores(NewPlayer(), board);
    EXPECT_GT(late.front(), early.front());
    // In whole numbers 44 / 3 + 3 is 14 + 3, so rank 17 is the worst that will do.
    EXPECT_LE(Ask(me, "GET " + league + "/my-team")["playerRank"], 44 / 3 + 3);

    // Ends the league at once. After that neither 20 more minutes nor a report of 9000 points may
    // change the board, and nobody can register.
    MoveEndOfLeague(*world, "picnic-1", world->Now());
    const std::vector<int> final = Scores(me, board);
    Wait(20min);
    Report(me, 9000);
    EXPECT_EQ(Scores(me, board), final);
    EXPECT_EQ(Send("PUT " + league + "/registration", "", NewPlayer().bearer).status, 422);
}

TEST_F(EventLeagues, AClanCanBeAGroupAndAllClansCanCompete) {
    const std::string clan = AnyClan();
    Open({.groups = LeagueGroups::Clan, .mostPerDay = 30});
    EXPECT_EQ(Send("PUT " + league + "/registration", "", me.bearer).status, 422);  // he has no clan
    Report(me, 5, clan);
    const std::size_t members = Scores(me, Register(me)).size();
    EXPECT_GT(members, 2u);
    EXPECT_LT(members, 50u);

    // From here on `league` names the second contest, so Register and the routes built from it
    // lead there.
    OpenEventLeague(*world, "contest", starts, starts + 24h,
                    {.groups = LeagueGroups::Everybody, .players = 30, .mostPerDay = 30});
    league = "/teams/leagues/contest";
    const std::string board = Register(me);
    Wait(12h);
    EXPECT_EQ(Ask(me, "GET " + board + "/ranks?bucket=" + clan)["scores"].size(), members);
    EXPECT_EQ(Scores(me, board).size(), members) << "his own, unless he asks for another";
    // Puts one neighbour without a clan into this clan after the board was made. The board must
    // follow the membership of the moment, so it grows by exactly one row.
    world->db.Run("INSERT INTO score_clans SELECT player, ? FROM regulars "
                  "WHERE player NOT IN (SELECT player FROM score_clans) LIMIT 1",
                  clan);
    EXPECT_EQ(Scores(me, board).size(), members + 1) << "with a neighbour who joined only now";
    const std::string clans = EventLeagueLinks("contest")[0]["href"];
    Ask(me, "POST " + clans);
    const Json ranks = Ask(me, "GET " + clans)["scores"];
    EXPECT_GE(ranks.size(), 30u);
    EXPECT_GT(ranks[0]["score"], ranks[20]["score"]);
}

TEST_F(EventLeagues, EachClanOpensTwoChestsAloneAndTheThirdWithThePlayersHelp) {
    EventFile event;
    // Reads the real event, so the pace of the league and the needs of its chests are tested
    // against each other; changing the numbers of one may call for changing the other.
    FromJson(ParseJson(*UnencryptedFileSystem("server/content").LoadFile("events/clan-goal/event.json")), event);
    Open(*event.league);
    Wait(1min);
    std::map<std::string, Login> helpers;  // a player who has joined that clan
    for (const Json& row : world->db.Rows("SELECT clan FROM score_clans GROUP BY clan ORDER BY clan LIMIT 8")) {
        const Login& helper = helpers.emplace(row["clan"], NewPlayer()).first->second;
        // Reports 0 points: this puts the helper into the clan but adds nothing to its sum, so the
        // stars come from the neighbours.
        Report(helper, 0, row["clan"]);
        Register(helper);
    }
    // With the minute waited above this is 71 hours and 59 minutes, one minute before the end.
    world->AdvanceClock(24h * 3 - 2min);
    for (auto& [clan, helper] : helpers) {
        // The tokens are too old after nearly three days, so each helper logs in again before
        // asking.
        helper = Login(Send("POST /players/login", PrintJson(helper.answer)).body);
        const Json team = Ask(helper, "GET " + league + "/my-team");
        const std::vector<int> scores = Scores(helper, team["links"][0]["href"]);
        const int stars = std::accumulate(scores.begin(), scores.end(), 0);
        // A chest needs an amount for each participant and a fixed one on top: 10 participants
        // with values of 3 and 20 need 10 * 3 + 20 = 50. Chests count from 0, so 1 is the second
        // and 2 the third.
        auto needed = [&](int chest) {
            const Json& values = event.components["goals"][chest]["data"]["rules"][0]["values"];
            return team["participantsAtStartNumber"].get<int>() * values[0]["value"].get<int>()
                   + values[1]["value"].get<int>();
        };
        EXPECT_GE(stars, needed(1)) << clan;
        EXPECT_LT(stars, needed(2)) << clan;
        // Together the three checks leave a narrow range: if the third chest needs 200, the clan
        // must have 171 to 199 stars and at least what the second needs.
        EXPECT_GT(stars + 30, needed(2)) << clan;  // what ten levels a day bring
    }
}
