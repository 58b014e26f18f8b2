/*
 * Runs the leaderboard service against a test server and checks both what it answers and which
 * requests it makes. The fixture launches a phone, logs a player in and builds its own service on
 * top of that game's services. The tests then read the server's call log, which TakeCalls empties,
 * to tell a cached answer from a fetched one. Faults and delays are queued on the server before
 * the request they should hit.
 */
#include "packages/Leaderboards/LeaderboardsService.h"

#include "packages/gamemanager/DevicesTest.h"

namespace {
struct LeaderboardsOfAGame : DevicesTest {
    Device phone;
    std::optional<LeaderboardsService> service;
    const std::string practice = "https://api.brevlin.test/teams/leagues/practice";

    LeaderboardsOfAGame() {
        Launch(phone);
        LogIn(phone);
        GameManagerService& game = *phone.game;
        service.emplace(LeaderboardsService::Surroundings{&game, this, &game.LeaderboardService,
                                                          &game.ClansLeaderboardsService, &game.LeaguesService});
        // Launching and logging in make calls of their own; dropping them here lets a test count
        // from zero.
        server->TakeCalls();
    }
    // Gives 0 when no row belongs to the player, so a missing own row cannot pass for a rank.
    int OwnRank(const LeaderboardRanksModel& ranks) {
        auto own = std::ranges::find(ranks.scores, true, &ScoreModel::currentPlayer);
        return own == ranks.scores.end() ? 0 : own->rank;
    }
    std::string GroupOfLeague() {
        EXPECT_EQ(Await(service->PutRegistration(practice)), LeagueRegistrationStatus::Success);
        return Await(service->GetMyTeam(practice)).TeamLeaderboard();
    }
};
}

TEST_F(LeaderboardsOfAGame, JoinTheSeasonAndAlwaysShowTheOwnRow) {
    auto ranks = Await(service->GetFlushingLeaderboardRanks("", {}));
    // The player ranks 301st, outside the first 100 rows, so the own row comes on top of them: 100
    // + 1. Once a score of 500 brings rank 1, the row is among the 100 and is not added twice.
    EXPECT_EQ(ranks.scores.size(), 101u);
    EXPECT_EQ(OwnRank(ranks), 301);
    EXPECT_EQ(Await(service->GetFlushingLeaderboardRanks("", {.addOwnRow = false})).scores.size(), 100u);
    // Two queries but a single POST: the season is joined once.
    EXPECT_EQ(TakeCalls("POST").size(), 1u);

    EXPECT_TRUE(Await(service->SendScores({{"game_level", 500}})));
    ranks = Await(service->GetFlushingLeaderboardRanks("", {}));
    EXPECT_EQ(ranks.scores.size(), 100u);
    EXPECT_EQ(OwnRank(ranks), 1);

    const std::string clan =
        server->With([](World& world) { return *world.db.Value<std::string>("SELECT id FROM clans"); });
    auto clans = Await(service->GetFlushingClanRanks("", clan, {}));
    EXPECT_EQ(clans.scores.size(), 40u);
    EXPECT_EQ(clans.clanRank.value().clan, clan);
    EXPECT_GT(clans.flushTime, UtcNow());
}

TEST_F(LeaderboardsOfAGame, AreAskedForAgainOnlyWhenTheyMayHaveChanged) {
    const std::string board = GroupOfLeague();
    Await(service->SendScores({{"game_level", 1}, {"trophies", 1}}));
    // Empties the log first, so that only calls of this request count, and rules out an error.
    auto isFetched = [&](std::string url, LeaderboardRanksQuery query = {}, bool ignoresCache = false) {
        server->TakeCalls();
        EXPECT_FALSE(Await(service->GetLeaderboardRanksByUrl(url, query, ignoresCache)).WasError);
        return !server->TakeCalls().empty();
    };
    auto isSeasonFetched = [&] {
        server->TakeCalls();
        Await(service->GetFlushingLeaderboardRanks("DE", {}));
        return !server->TakeCalls().empty();
    };
    EXPECT_TRUE(isFetched(board));
    EXPECT_FALSE(isFetched(board));
    EXPECT_TRUE(isFetched(board, {.recordsSize = 5}));
    EXPECT_TRUE(isFetched(board, {}, true));
    // The cached answer holds for 300 seconds: after 299 it is still used, one second later it is
    // fetched anew.
    server->AdvanceClock(299s);
    EXPECT_FALSE(isFetched(board));
    server->AdvanceClock(1s);
    EXPECT_TRUE(isFetched(board));

    EXPECT_TRUE(isSeasonFetched());
    Await(service->SendScores({{"game_level", 1}, {"trophies", 2}}));  // by which seasons do not rank
    EXPECT_FALSE(isSeasonFetched());
    EXPECT_TRUE(isFetched(board));  // it may rank by any score
    Await(service->SendScores({{"game_level", 2}, {"trophies", 2}}));
    EXPECT_TRUE(isSeasonFetched());

    // Scores equal to the last ones sent succeed without a call, but a new clan is reason enough
    // to send them again.
    server->TakeCalls();
    EXPECT_TRUE(Await(service->SendScores({{"game_level", 2}, {"trophies", 2}})));
    EXPECT_TRUE(server->TakeCalls().empty());
    EXPECT_TRUE(Await(service->SendScores({{"game_level", 2}, {"trophies", 2}}, "clan")));
    EXPECT_EQ(Await(service->GetScores()).clan, "clan");
}

TEST_F(LeaderboardsOfAGame, AFailureIsNotRemembered) {
    const std::string board = GroupOfLeague();
    for (int status : {404, 403}) {
        // Each queued answer serves one call, so the third request for the same board gets
        // through.
        server->Add({.status = status});
        EXPECT_EQ(Await(service->GetLeaderboardRanksByUrl(board)).StatusCode, status);
    }
    EXPECT_FALSE(Await(service->GetLeaderboardRanksByUrl(board)).WasError);
    server->Add({.route = "POST /player-scores", .status = 422});
    EXPECT_EQ(Await(service->GetFlushingLeaderboardRanks("", {})).StatusCode, 422);
    EXPECT_EQ(OwnRank(Await(service->GetFlushingLeaderboardRanks("", {}))), 301);
    server->Add({.route = "PUT /player-scores", .status = 403});
    EXPECT_FALSE(Await(service->SendScores({{"trophies", 1}})));
    // The refused scores must not count as sent, or this repetition would be skipped and the
    // server would never store them.
    EXPECT_TRUE(Await(service->SendScores({{"trophies", 1}})));
    EXPECT_EQ(Await(service->GetScores()).ByType().at("trophies"), 1);
}

TEST_F(LeaderboardsOfAGame, NothingOfTheFormerPlayerReachesTheNext) {
    Await(service->SendScores({{"trophies", 1}}));
    const std::string board = GroupOfLeague();
    // The delay keeps the request open while the player changes; its late answer must end as an
    // error and stay out of the cache.
    server->Add({.route = "GET /player-scores", .seconds = 0.2});
    Task<LeaderboardRanksModel> late = service->GetLeaderboardRanksByUrl(board);
    SwitchTo(phone, server->With(SamplePlayers)[0]);
    service->ClearCaches();
    EXPECT_TRUE(Await(late).WasError);
    EXPECT_TRUE(service->Cache().Items().empty());
    // The same score as the former player's: if it were still remembered as sent, nothing would
    // reach the server for this one.
    EXPECT_TRUE(Await(service->SendScores({{"trophies", 1}})));
    EXPECT_EQ(Await(service->GetScores()).ByType().at("trophies"), 1);
}
