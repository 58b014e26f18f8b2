/*
 * Checks ranks as one player sees them: on the season's board, in regions, within and between
 * clans, and in leagues made of groups. Season reads the state of the board with its links, Join
 * follows "register" and returns the "leaderboard" address, and the ranks are read from there. Ask
 * sends as whoever `me` is at that moment, so tests put a new login or another player into it as
 * they go.
 */
#include "server/features/Leaderboards.h"

#include "server/WorldTest.h"

namespace {
struct Leaderboards : WorldTest {
    Login me = NewPlayer();

    Json Ask(const std::string& route, const std::string& body = "", int status = 200) {
        // Links are whole addresses while Send wants a route, so the host is removed first.
        Answer answer = Send(Replaced(route, "https://api.brevlin.test", ""), body, me.bearer);
        EXPECT_EQ(answer.status, status) << route << " " << PrintJson(answer.body);
        return answer.body;
    }
    void Report(int level, const Login& player) {
        Json body = {{"scores", Json::array({{{"type", "game_level"}, {"value", level}}})}};
        EXPECT_EQ(Send("PUT /player-scores/" + player.id, PrintJson(body), player.bearer).status, 200);
    }
    Json Season(const std::string& region = "global") {
        return Ask("GET /player-scores/leaderboards/flushing/" + region);
    }
    static std::string Link(const Json& answer, const std::string& relation) {
        for (const Json& link : answer["links"])
            if (link["rel"] == relation) return link["href"];
        // An empty string means that the answer has no such link, which the tests use to see
        // whether registering is still offered.
        return "";
    }
    std::string Join(const std::string& region = "global") {
        // Both links come from the state before registering. Once registered, there is no
        // "register" link left, so Join works once for each board and season.
        Json board = Season(region);
        Ask("POST " + Link(board, "register"), "", 204);
        return Link(board, "leaderboard");
    }
};
}

TEST_F(Leaderboards, ABeginnerOvertakesManyInTheFirstHour) {
    EXPECT_EQ(Season()["player-rank"], nullptr);
    Report(1, me);
    std::string board = Join();
    EXPECT_EQ(Link(Season(), "register"), "");
    // A beginner on level 1 starts behind 300 others.
    EXPECT_EQ(Season()["player-rank"]["rank"], 301);

    Report(15, me);
    Json own = Season()["player-rank"];
    EXPECT_LT(own["rank"], 150);
    // A climb shows as a positive number.
    EXPECT_GT(own["rank_delta"], 100);
    EXPECT_EQ(own["ranked_score"], 15);

    Json around = Ask("GET " + board + "/ranks_around_me?records_size=3")["scores"];
    ASSERT_EQ(around.size(), 3u);
    // Of three rows the player is in the middle, with one neighbour on each side.
    EXPECT_EQ(around[1]["player"], "/players/" + me.id);
    EXPECT_TRUE(around[1]["currentPlayer"]);
    EXPECT_GE(around[0]["rankedScore"], 15);
    EXPECT_NE(around[0]["playerProfile"]["display-name"], nullptr);

    Json top = Ask("GET " + board + "/ranks?records_size=100")["scores"];
    ASSERT_EQ(top.size(), 100u);
    // Ranks run 1, 2, 3 without gaps or shared places, even where scores are equal.
    for (std::size_t i = 0; i < top.size(); ++i) EXPECT_EQ(top[i]["rank"], i + 1);
}

TEST_F(Leaderboards, ASeasonEndsWithItsRanksAndAnotherBegins) {
    Login rival = NewPlayer();
    Report(290, me), Report(280, rival);  // ahead of all neighbours
    std::string board = Join();
    // The rival goes straight to the board that `me` got, so that both are sure to be on the same
    // one.
    Send("POST " + Replaced(board, "https://api.brevlin.test", "") + "/players", "", rival.bearer);
    world->AdvanceClock(7 * 24h);
    me = Login(Send("POST /players/login", PrintJson(me.answer)).body);  // the tokens have expired, too
    rival = Login(Send("POST /players/login", PrintJson(rival.answer)).body);
    // Reported after the end. If it still counted, 295 would beat the 290 of `me`, who must stay
    // first on the old board.
    Report(295, rival);
    EXPECT_EQ(Ask("GET " + board + "/ranks?records_size=1")["scores"][0]["player"], "/players/" + me.id);
    // Nobody can enter a board whose season is over.
    Ask("POST " + board + "/players", "", 422);

    EXPECT_NE(Link(Season(), "register"), "");
    EXPECT_NE(Join(), board);
    // The rival's 295 doesn't matter here, as he hasn't joined the new board.
    EXPECT_EQ(Season()["player-rank"]["rank"], 1);
}

TEST_F(Leaderboards, RegionsAndClansHaveRanksOfTheirOwn) {
    std::string clan = *world->db.Value<std::string>("SELECT clan FROM score_clans GROUP BY clan HAVING count(*) > 2");
    // An empty list of scores changes the clan alone. With nothing reported, `me` comes last among
    // the members below.
    Ask("PUT /player-scores/" + me.id, PrintJson({{"scores", Json::array()}, {"clan", clan}}));
    EXPECT_EQ(Ask("GET /player-scores/" + me.id)["clan"], clan);
    std::string global = Join(), regional = Join("DE");
    const std::size_t inRegion = Ask("GET " + regional + "/ranks?records_size=200")["scores"].size();
    EXPECT_TRUE(inRegion > 10 && inRegion < 100) << inRegion;
    Json members = Ask("GET " + global + "/ranks?bucket=" + clan)["scores"];
    EXPECT_GT(members.size(), 3u);
    EXPECT_EQ(members.back()["player"], "/players/" + me.id);
    // Within a clan ranks are counted anew, so the last one equals the number of members.
    EXPECT_EQ(members.back()["rank"], members.size());

    // %2F is a slash, so the region reads "../x"; it has to count as unknown and not as a path.
    Ask("GET /player-scores/leaderboards/flushing/..%2Fx", "", 404);
    Ask("GET /player-scores/leaderboards/none/ranks", "", 404);
    // A size that isn't a number and a score without a value are both refused with 422.
    Ask("GET " + global + "/ranks?records_size=many", "", 422);
    Ask("PUT /player-scores/" + me.id, R"({"scores": [{"type": "game_level"}]})", 422);
}

TEST_F(Leaderboards, ClansAreRankedByWhatTheirMembersHaveDone) {
    const std::string clan = "clan-of-mine";
    // The clan starts without members or points, and its region puts it on the board for DE
    // besides the global one.
    world->db.Run("INSERT INTO clans (id, name, image, region) VALUES (?, 'Mine', 'badge', 'DE')", clan);
    Json boards = Ask("GET /player-scores/clan-ranks/leaderboards")["data"];
    Json global = Ask("GET " + boards["global"].get<std::string>());
    EXPECT_EQ(global["scores"].size(), 40u);
    EXPECT_EQ(global["scores"][39]["rank"], 40);

    Json own = Ask("POST /player-scores/clan-ranks/flushing/global/" + clan)["clan-rank"];
    // 40 clans are listed before it, so with no points it comes 41st.
    EXPECT_EQ(own["rank"], 41);
    Ask("POST " + boards["DE"].get<std::string>(), "", 422);  // the player is in no clan
    Json scores = Json::array({{{"type", "game_level"}, {"value", 9000}}});
    Ask("PUT /player-scores/" + me.id, PrintJson({{"scores", scores}, {"clan", clan}}));
    for (const char* region : {"global", "DE"}) {
        // The POST for DE was refused before, so it is repeated now that the player has a clan.
        // Comparing with a std::string compares the text and not the pointers.
        if (region == std::string("DE")) Ask("POST " + boards["DE"].get<std::string>(), "", 204);
        Json first = Ask("GET " + boards[region].get<std::string>() + "?records_size=1")["scores"].at(0);
        EXPECT_EQ(first["clan"], clan) << region;
        EXPECT_EQ(first["score"], 9000) << region;
    }
    Ask("POST /player-scores/clan-ranks/flushing/nobody", "", 404);
}

TEST_F(Leaderboards, ALeagueHasGroupsAndAnEnd) {
    const std::string league = "/teams/leagues/practice";
    Ask("GET " + league + "/my-team", "", 404);
    std::map<std::string, int> groups;  // how many of us are in each
    for (int i = 0; i < 10; ++i) {
        // Registering twice must succeed and not take a second place.
        for (int times = 0; times < 2; ++times) Ask("PUT " + league + "/registration", "", 204);
        Json team = Ask("GET " + league + "/my-team");
        EXPECT_GE(team["playerRank"], 1);
        ++groups[Link(team, "team-leaderboard")];
        // The next round plays as a new player, so ten different ones register.
        me = NewPlayer();
    }
    EXPECT_EQ(groups.size(), 2u);
    // Each group has 22 neighbours besides the players: if 8 are in one and 2 in the other, the
    // boards show 30 and 24 rows.
    for (auto& [board, players] : groups)
        EXPECT_EQ(Ask("GET " + board + "/ranks?records_size=99")["scores"].size(), 22u + players);

    // This board ended an hour ago, so registering fails with client code 2000.
    OpenLeaderboard(*world, {"ended", "trophies", world->Now() - 2h, world->Now() - 1h});
    EXPECT_EQ(Ask("PUT /teams/leagues/ended/registration", "", 422)["errors"][0]["clientCode"], 2000);
}
