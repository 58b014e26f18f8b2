/*
 * Drives the leaderboard client of one logged-in device against the fixture's server, which can be
 * given canned answers and records the calls it gets. A board is fetched first, and its address is
 * what joining it and reading its ranks then take. Reading the record also empties it, so tests
 * drain it before the step whose requests they check.
 */
#include "DevicesTest.h"

namespace {
struct LeaderboardClient : DevicesTest {
    Device phone;

    LeaderboardClient() {
        Launch(phone);
        LogIn(phone);
        // Launching and logging in make calls of their own; dropping them leaves a test with just
        // the requests it causes.
        server->TakeCalls();
    }
    GMLeaderboardService& Client() { return phone.game->LeaderboardService; }
    std::string SeasonalBoard(const std::string& region = "") {
        return Await(Client().GetFlushingLeaderboard(region)).Address();
    }
};
}

TEST_F(LeaderboardClient, JoinsASeasonAndReadsItsRanks) {
    EXPECT_FALSE(Await(Client().PutPlayerScores({{"game_level", 15}, {"trophies", 2}})).WasError);
    EXPECT_EQ(Await(Client().GetPlayerScores()).ByType(),
              (std::map<std::string, int>{{"game_level", 15}, {"trophies", 2}}));

    FlushingLeaderboardModel board = Await(Client().GetFlushingLeaderboard("GB"));
    ASSERT_TRUE(board.OffersToRegister());
    EXPECT_FALSE(board.playerRank);
    EXPECT_FALSE(Await(Client().PostPlayerToLeaderboard(board.Address(), true)).WasError);
    board = Await(Client().GetFlushingLeaderboard("GB"));
    EXPECT_FALSE(board.OffersToRegister());
    ASSERT_TRUE(board.playerRank);

    LeaderboardRanksModel ranks = Await(Client().GetLeaderboardRanks(board.Address(), {.recordsSize = 100}));
    auto own = std::ranges::find(ranks.scores, true, &ScoreModel::currentPlayer);
    ASSERT_NE(own, ranks.scores.end());
    EXPECT_EQ(own->PlayerId(), phone.game->Id());
    EXPECT_EQ(own->PublicScore("trophies"), 2);
    // Both models are compared as JSON, so a difference in any field they write shows up, not just
    // in the rank.
    EXPECT_EQ(ToJson(*own), ToJson<ScoreModel>(*board.playerRank));
    EXPECT_EQ(Await(Client().GetLeaderboardRanksAroundMe(board.Address(), 1)).scores.at(0).rank, own->rank);
}

TEST_F(LeaderboardClient, AsksForThePartOfABoardThatIsWanted) {
    const std::string board = "https://api.brevlin.test/boards/b";
    // The bucket is percent-encoded, so "a&b/c" stays one value and can't add a parameter.
    // Switching appendRanks off asks for the board itself, without the /ranks part.
    struct Case {
        LeaderboardRanksQuery query;
        const char* url;
    } cases[] = {
        {{}, "/boards/b/ranks"},
        {{.recordsSize = 100, .bucketId = "a&b/c"}, "/boards/b/ranks?records_size=100&bucket=a%26b%2Fc"},
        {{.appendRanks = false, .bucketId = "abc"}, "/boards/b?bucket=abc"},
    };
    for (auto& [query, url] : cases) {
        EXPECT_EQ(Await(Client().GetLeaderboardRanks(board, query)).StatusCode, 404);
        std::vector<Call> calls = server->TakeCalls();
        ASSERT_EQ(calls.size(), 1u);  // a missing board is an answer, and is not asked for again
        EXPECT_EQ(calls[0].Url, url);
    }
    // The region has to stay a single path segment, so the dots are encoded as well as the slash.
    Await(Client().GetFlushingLeaderboard("../x"));
    EXPECT_EQ(server->TakeCalls()[0].Url, "/player-scores/leaderboards/flushing/%2E%2E%2Fx");
}

TEST_F(LeaderboardClient, JoinsNoBoardThatIsNotRunning) {
    DateTime now = DateTime::FromText("2026-03-01T12:00:00Z");
    // The start must lie before now and the end after it; being equal to either is not running. An
    // empty end means open-ended, but an unreadable one rules the board out. 11:00 at -05:00 is
    // 16:00 UTC, still to come.
    struct Case {
        const char *start, *end;
        bool isActive;
    } cases[] = {
        {"2026-03-01T11:00:00Z", "", true},
        {"2026-03-01T11:00:00Z", "2026-03-01T12:00:01Z", true},
        {"2026-03-01T11:00:00Z", "2026-03-01T12:00:00Z", false},
        {"2026-03-01T11:00:00Z", "soon", false},
        {"2026-03-01T12:00:00Z", "", false},
        {"2026-03-01T11:00:00-05:00", "", false},
        {"", "", false},
    };
    for (auto& [start, end, isActive] : cases)
        EXPECT_EQ((LeaderboardMetadataModel{.start_at = start, .end_at = end}.IsActive(now)), isActive) << start << end;

    std::string board = SeasonalBoard();
    // A week later the board has ended, so the client refuses the join by itself and no POST goes
    // out.
    server->AdvanceClock(7 * 24h);
    server->TakeCalls();
    EXPECT_EQ(Await(Client().PostPlayerToLeaderboard(board, true)).StatusCode,
              GMLeaderboardService::inactiveLeaderboard);
    EXPECT_TRUE(TakeCalls("POST").empty());
}

TEST_F(LeaderboardClient, ABrokenProfileCostsNoRowAndABrokenAnswerIsAnError) {
    server->Add(
        {.status = 200, .body = R"({"scores": [{"rank": 1, "playerProfile": [7]}, {"rank": 2, "bucket": null}]})"});
    EXPECT_EQ(Await(Client().GetLeaderboardRanks("https://api.brevlin.test/b")).scores.size(), 2u);
    for (const char* body : {"<html>", R"({"scores": 5})"}) {
        server->Add({.status = 200, .body = body});
        EXPECT_TRUE(Await(Client().GetLeaderboardRanks("https://api.brevlin.test/b")).WasError);
    }
    // Of two scores with the same type the first one counts.
    server->Add({.status = 200, .body = R"({"scores": [{"type": "a", "value": 1}, {"type": "a", "value": 2}]})"});
    EXPECT_EQ(Await(Client().GetPlayerScores()).ByType().at("a"), 1);

    Launch(phone);  // offline
    server->TakeCalls();
    // Without a login both writes fail before a request is made.
    EXPECT_TRUE(Await(Client().PostPlayerToLeaderboard("https://api.brevlin.test/b", true)).WasError);
    EXPECT_TRUE(Await(Client().PutPlayerScores({{"a", 1}})).WasError);
    EXPECT_TRUE(server->TakeCalls().empty());
}
