/*
 * Enters a clan in the local and the global season and compares what the client returns with the
 * server's own tables. The list of boards is fetched first, as it supplies the addresses from
 * which ranks are read. The second test covers refusals and a device that is offline.
 */
#include "DevicesTest.h"

namespace {
struct ClanLeaderboardClient : DevicesTest {
    Device phone;
    ClanLeaderboardClient() {
        Launch(phone);
        LogIn(phone);
    }
    GMClansLeaderboardsService& Client() { return phone.game->ClansLeaderboardsService; }
};
}

TEST_F(ClanLeaderboardClient, EntersAClanInBothSeasonsAndReadsTheirRanks) {
    auto clans = server->With([](World& world) { return world.db.Rows("SELECT id, name, region FROM clans"); });
    const std::string clan = clans[0]["id"], region = clans[0]["region"];
    ClanLeaderboardsModel boards = Await(Client().GetAllClanLeaderboards());
    EXPECT_GT(boards.leaderboardFlushTime, UtcNow());
    // An unknown region gives an empty address, not an error.
    EXPECT_EQ(boards.AddressOf("XX"), "");

    ClansFlushingLeaderboardModel joined = Await(Client().PostLocalFlushing(clan));
    // Ends the test if there is no rank, since the next lines dereference it.
    ASSERT_TRUE(joined.clanRank);
    EXPECT_EQ(clans[0]["name"], joined.clanRank->name);
    EXPECT_EQ(DateTime::FromText(joined.leaderboardFlushTime), boards.leaderboardFlushTime);
    EXPECT_EQ(FindLink(joined.links, "leaderboard"), boards.AddressOf(region));
    EXPECT_EQ(Await(Client().PostGlobalFlushing(clan)).clanRank.value().score, joined.clanRank->score);

    EXPECT_EQ(Await(Client().GetClanRanks(boards.AddressOf("global"))).scores.size(), clans.size());
    // The second argument limits the number of ranks; without it all clans came back above.
    ClanRanksModel top = Await(Client().GetClanRanks(boards.AddressOf("global"), 3));
    ASSERT_EQ(top.scores.size(), 3u);
    EXPECT_GE(top.scores[0].score, top.scores[1].score);
    EXPECT_EQ(top.scoreType, "game_level");
}

TEST_F(ClanLeaderboardClient, RefusalsAreAnswersAndIdsStayOnePartOfTheAddress) {
    server->TakeCalls();
    // Covers the three calls before the relaunch. Each must return a response that is marked as an
    // error instead of throwing.
    server->Add({.times = 9, .status = 403});
    EXPECT_EQ(Await(Client().PostLocalFlushing("../a?b")).StatusCode, 403);
    EXPECT_EQ(server->TakeCalls()[0].Url, "/player-scores/clan-ranks/flushing/%2E%2E%2Fa%3Fb");
    EXPECT_TRUE(Await(Client().GetAllClanLeaderboards()).WasError);
    EXPECT_TRUE(Await(Client().PostRegisterClanToLeaderboard("https://api.brevlin.test/b")).WasError);
    Launch(phone);  // offline
    server->TakeCalls();
    EXPECT_TRUE(Await(Client().GetClanRanks("https://api.brevlin.test/b")).WasError);
    EXPECT_TRUE(server->TakeCalls().empty());
}
