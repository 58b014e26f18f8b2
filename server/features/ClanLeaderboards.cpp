// Leaderboards of clans.  A clan's score is the sum of its members' scores.
#include "Leaderboards.h"

// Ranks clans by the sums of their members' scores, worked out anew at each reading. The table
// board_clans says which clans take part in a board, and ClanRanksOf turns its rows into ranks.
// Seasonal boards are opened on demand by SeasonalClanBoard, which fills a new one with clans;
// others come in through EnterClan. Entering a season has to precede reading the ranks, since the
// answer contains the clan's own row.
static constexpr auto clanRanksType = "application/vnd.vantrel.player-scores.clan-ranks.v2+json";

static Json ClanRanksOf(World& world, const Leaderboard& board) {
    // This runs before the query, so that scores it changes already count in this answer.
    LetNeighboursPlay(world, board);
    // A stored final score takes the place of the live sum. The left joins keep a clan whose
    // members have no score of this type, with 0. Ties are broken by the clan's id, so no two
    // clans share a rank.
    Json rows = world.db.Rows(R"(
        SELECT clan, name, image, score, row_number() OVER (ORDER BY score DESC, clan) AS rank,
               row_number() OVER (ORDER BY earlier DESC, clan) AS earlier_rank
        FROM (SELECT b.clan, c.name, c.image,
                     coalesce(b.final, sum(s.value), 0) AS score, coalesce(b.final_earlier, sum(s.earlier), 0) AS earlier
              FROM board_clans b JOIN clans c ON c.id = b.clan
                   LEFT JOIN score_clans m ON m.clan = b.clan
                   LEFT JOIN player_scores s ON s.player = m.player AND s.type = ?
              WHERE b.board = ? GROUP BY b.clan)
        ORDER BY rank)",
                              board.scoreType, board.id);
    for (Json& row : rows) {
        // A positive number means that the clan has climbed: from rank 5 to rank 2 gives 3.
        row["rankDelta"] = row["earlier_rank"].get<int>() - row["rank"].get<int>();
        row.erase("earlier_rank");
        row.update({{"bucket", nullptr}, {"newEntry", false}, {"flagged", false}});
    }
    return rows;
}

static void EnterClan(World& world, const Leaderboard& board, const std::string& clan) {
    // The time is checked first, so an ended board refuses unknown clans with 422 as well.
    if (world.Now() >= board.ends) throw Refusal{422, "the leaderboard has ended"};
    if (!world.db.Has("SELECT 1 FROM clans WHERE id = ?", clan)) throw Refusal{404, "no such clan"};
    // Both finals start as NULL, which makes ClanRanksOf use the live sums. Entering again leaves
    // the existing row as it is.
    world.db.Run("INSERT OR IGNORE INTO board_clans VALUES (?, ?, NULL, NULL)", board.id, clan);
}

static Answer GetClanRanks(World& world, const Call& call) {
    const Leaderboard board = FindLeaderboard(world, call.parts.at("board"));
    Json ranks = ClanRanksOf(world, board), asked = Json::array();
    // The size asked for is brought into 1 to 200, so 0 gives one row and 500 gives 200. Ranks are
    // worked out over the whole board before the cut.
    const int count = std::clamp(call.Query<int>("records_size", 100), 1, 200);
    for (int i = 0; i < std::min<int>(count, ranks.size()); ++i) asked.push_back(ranks[i]);
    return {200,
            clanRanksType,
            {{"scoreType", board.scoreType},
             {"ordering", {"desc"}},
             {"scores", asked},
             {"links", World::Links({{"self", call.Url}})}}};
}

static Answer EnterOwnClan(World& world, const Call& call) {
    // The clan is read from score_clans, the table that the sums are built on, and not from
    // clan_members.
    auto clan = world.db.Value<std::string>("SELECT clan FROM score_clans WHERE player = ?", call.player);
    if (!clan) throw Refusal{422, "the player has no clan"};
    EnterClan(world, FindLeaderboard(world, call.parts.at("board")), *clan);
    return {204};
}

// ---- Seasons ----

static Leaderboard SeasonalClanBoard(World& world, const std::string& region) {
    const Leaderboard board = SeasonalBoard(world, "clans", region);
    // The insert has no OR IGNORE, so it must run just once for a board; a second run would break
    // the primary key. A region takes its own clans and 'global' takes those of all regions, in
    // both cases only clans with a member among the regulars.
    if (OpenLeaderboard(world, board))
        world.db.Run(R"(INSERT INTO board_clans SELECT ?, id, NULL, NULL FROM clans
                        WHERE (region = ?2 OR ?2 = 'global')
                          AND id IN (SELECT clan FROM score_clans JOIN regulars USING (player)))",
                     board.id, region);
    return board;
}

static Answer GetClanBoards(World& world, const Call&) {
    Json addresses = {{"global", World::Link(SeasonalClanBoard(world, "global").ClansPath())}};
    // UNION drops duplicates, so each region is handled once. Making the link opens the region's
    // board when needed, which means that this GET can write.
    for (const Json& row : world.db.Rows("SELECT region FROM clans UNION SELECT region FROM regulars")) {
        const std::string region = row["region"];
        addresses[region] = World::Link(SeasonalClanBoard(world, region).ClansPath());
    }
    return {200,
            "application/vnd.vantrel.player-scores.clan-leaderboards-list.v1+json",
            {{"data", addresses}, {"leaderboardFlushTime", CurrentSeason(world).ends.ToText()}}};
}

static Answer EnterSeason(World& world, const std::string& clan, const std::string& region) {
    const Leaderboard board = SeasonalClanBoard(world, region);
    // The board has to exist before the clan enters, because board_clans refers to it. The clan
    // must be in before the ranks are read, or its own row would be absent and clan-rank null.
    EnterClan(world, board, clan);
    Json own;
    for (const Json& row : ClanRanksOf(world, board))
        if (row["clan"] == clan) own = row;
    return {200,
            "application/vnd.vantrel.player-scores.regional-clan-leaderboard.v2+json",
            {{"leaderboard-flush-time", board.ends.ToText()},
             {"leaderboard-id", board.id},
             {"ordering", {"desc"}},
             {"links", World::Links({{"leaderboard", board.ClansPath()}})},
             {"clan-rank", own}}};
}

static Answer EnterGlobalSeason(World& world, const Call& call) {
    return EnterSeason(world, call.parts.at("clan"), "global");
}

static Answer EnterRegionalSeason(World& world, const Call& call) {
    const std::string& clan = call.parts.at("clan");
    auto region = world.db.Value<std::string>("SELECT region FROM clans WHERE id = ?", clan);
    // The region is needed to choose the board, so an unknown clan is refused before a board is
    // opened for it.
    if (!region) throw Refusal{404, "no such clan"};
    return EnterSeason(world, clan, *region);
}

// The primary key on board and clan is what lets EnterClan ignore a repeated entry.
extern const ServerFeature clanLeaderboardsFeature = {
    .name = "clan leaderboards",
    .tables = {R"(CREATE TABLE board_clans (
        board TEXT NOT NULL REFERENCES boards ON DELETE CASCADE,
        clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
        final INTEGER,
        final_earlier INTEGER,
        PRIMARY KEY (board, clan)))"},
    .routes =
        {
            {"GET /player-scores/clan-ranks/leaderboards", &GetClanBoards},
            {"POST /player-scores/clan-ranks/flushing/{clan}", &EnterRegionalSeason},
            {"POST /player-scores/clan-ranks/flushing/global/{clan}", &EnterGlobalSeason},
            {"GET /player-scores/clan-ranks/{board}", &GetClanRanks},
            {"POST /player-scores/clan-ranks/{board}", &EnterOwnClan},
        },
};
