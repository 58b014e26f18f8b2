// The scores that games report, and the leaderboards of players.
#include "Leaderboards.h"

// Stores one current score per player and type, and works out places from these rows whenever
// ranks are read. An upload goes through PutPlayerScores, which first closes ended boards and then
// calls SetPlayerScores; a read goes through RanksOf, which first lets the neighbours play and
// then sorts. Closing copies the scores into the final columns, and from then on RanksOf prefers
// these to the current ones. Boards stay for this long after their end and are deleted at a later
// upload.
static constexpr auto keptAfterTheEnd = 14 * 24h;

// These names are also columns of the table boards, from which FindLeaderboard fills the struct.
// Rename both together.
void Leaderboard::Describe(Fields& fields) {
    fields("id", id);
    fields("score_type", scoreType);
    fields("starts", starts);
    fields("ends", ends);
}

// ---- Scores ----

// A board that has ended keeps the scores of its last moment.  Only uploads change scores, so each looks for such
// boards first.
static void CloseEndedBoards(World& world) {
    const DateTime forgotten = world.Now() - keptAfterTheEnd;
    // Has to run before the boards are deleted, because it finds the score types of old event
    // leagues through them.
    world.db.Run("DELETE FROM player_scores WHERE type IN (SELECT league FROM event_leagues JOIN boards ON id = league "
                 "WHERE ends < ?)",
                 forgotten);
    world.db.Run("DELETE FROM boards WHERE ends < ?", forgotten);
    for (const Json& row : world.db.Rows("SELECT * FROM boards WHERE NOT is_closed AND ends <= ?", world.Now())) {
        // The neighbours' stored scores are as old as the last look at the ranks. This brings them
        // up to the board's end, and not beyond, before they are copied.
        LetNeighboursPlay(world, FindLeaderboard(world, row["id"]));
        world.db.Run(R"(UPDATE board_players SET (final, final_earlier) =
                            (SELECT value, earlier FROM player_scores s WHERE s.player = board_players.player AND type = ?)
                        WHERE board = ?)",
                     row["score_type"], row["id"]);
        world.db.Run(R"(UPDATE board_clans SET (final, final_earlier) =
                            (SELECT sum(value), sum(earlier) FROM player_scores JOIN score_clans c USING (player)
                             WHERE type = ? AND c.clan = board_clans.clan)
                        WHERE board = ?)",
                     row["score_type"], row["id"]);
        // Keeps later uploads from copying newer scores over the final ones.
        world.db.Run("UPDATE boards SET is_closed = TRUE WHERE id = ?", row["id"]);
    }
}

// Changes of place compare with the scores before the day on which each player last won something.
void SetPlayerScores(World& world, const std::string& type, const std::map<std::string, int>& scores) {
    // json_each turns the object of scores by player into rows, so one statement stores them all.
    // SQLite needs the WHERE TRUE, or it would read ON CONFLICT as the condition of a join. A new
    // row starts with earlier equal to value. Afterwards earlier moves only at the first change of
    // a day: 10 on Monday, then 15 and 18 on Tuesday, leave value 18 and earlier 10. An unchanged
    // score leaves the row alone, its day included.
    world.db.Run(R"(INSERT INTO player_scores SELECT key, ?2, value, value, ?3 FROM json_each(?1) WHERE TRUE
                    ON CONFLICT DO UPDATE SET
                        earlier = CASE WHEN changed = excluded.changed THEN earlier ELSE value END,
                        changed = excluded.changed,
                        value = excluded.value
                    WHERE value <> excluded.value)",
                 ToJson(scores), type, world.Now().ToText().substr(0, 10));
}

static Json PublicScoresOf(World& world, const std::string& player) {
    return world.db.Rows("SELECT type, value FROM player_scores WHERE player = ? ORDER BY type", player);
}

static Answer GetPlayerScores(World& world, const Call& call) {
    Json clan = ToJson(world.db.Value<std::string>("SELECT clan FROM score_clans WHERE player = ?", call.player));
    return {200,
            "application/vnd.vantrel.player-scores.player-scores.v2+json",
            {{"scores", PublicScoresOf(world, call.player)}, {"clan", clan}}};
}

namespace {
struct ReportedScore {
    std::string type;
    int value = 0;
    void Describe(Fields& fields) {
        fields("type", type).Required();
        fields("value", value).Required();
    }
};
}

static Answer PutPlayerScores(World& world, const Call& call) {
    CloseEndedBoards(world);
    for (const ReportedScore& score : call.Member<std::vector<ReportedScore>>("scores")) {
        if (score.type.empty()) throw Refusal{422, "a score has no type"};
        SetPlayerScores(world, score.type, {{call.player, score.value}});
    }
    // An upload gives the whole state of the clan: one without a clan, or with an empty one, takes
    // the player out of his.
    world.db.Run("DELETE FROM score_clans WHERE player = ?", call.player);
    if (std::string clan = call.Member("clan", ""); !clan.empty())
        world.db.Run("INSERT INTO score_clans VALUES (?, ?)", call.player, clan);
    return GetPlayerScores(world, call);
}

// ---- Boards ----

bool OpenLeaderboard(World& world, const Leaderboard& board) {
    // An existing board keeps its dates and score type, whatever is passed. True comes back only
    // from the call that made the row, so callers can fill a new board just once.
    return world.db.Run("INSERT OR IGNORE INTO boards VALUES (?, ?, ?, ?, FALSE)", board.id, board.scoreType,
                        board.starts, board.ends)
           > 0;
}

// Joining again changes nothing, so the first time of joining stays. The two NULLs are the final
// scores, which CloseEndedBoards fills in.
void JoinLeaderboard(World& world, const Leaderboard& board, const std::string& player) {
    world.db.Run("INSERT OR IGNORE INTO board_players VALUES (?, ?, ?, NULL, NULL)", board.id, player, world.Now());
}

Leaderboard FindLeaderboard(World& world, const std::string& id) {
    Json row = world.db.Row("SELECT * FROM boards WHERE id = ?", id);
    if (row.is_null()) throw Refusal{404, "no such leaderboard"};
    Leaderboard board;
    FromJson(row, board);
    return board;
}

// All rows in their order.  A bucket is a clan, and its members are ranked among themselves.
static Json RanksOf(World& world, const Leaderboard& board, const std::string& bucket = "") {
    LetNeighboursPlay(world, board);
    // A final score goes before the current one, and a player without either counts as 0. Equal
    // scores are ordered by player, so each place is given once: 30, 20 and 20 make the places 1,
    // 2 and 3. With a bucket the others are left out before the numbering, so its best member is
    // first.
    return world.db.Rows(R"(
        SELECT player, score, joined, row_number() OVER (ORDER BY score DESC, player) AS rank,
               row_number() OVER (ORDER BY earlier DESC, player) AS earlier_rank
        FROM (SELECT b.player, b.joined,
                     coalesce(b.final, s.value, 0) AS score, coalesce(b.final_earlier, s.earlier, 0) AS earlier
              FROM board_players b LEFT JOIN player_scores s ON s.player = b.player AND s.type = ?1
              WHERE b.board = ?2
                AND (?3 = '' OR EXISTS (SELECT 1 FROM score_clans c WHERE c.player = b.player AND c.clan = ?3)))
        ORDER BY rank)",
                         board.scoreType, board.id, bucket);
}

static Json RowOf(const Json& ranks, const std::string& player) {  // null when he has not joined
    auto found = std::ranges::find_if(ranks, [&](const Json& row) { return row["player"] == player; });
    return found == ranks.end() ? Json() : *found;
}

std::optional<int> RankOnLeaderboard(World& world, const Leaderboard& board, const std::string& player) {
    const Json row = RowOf(RanksOf(world, board), player);
    return row.is_null() ? std::nullopt : std::optional(row["rank"].get<int>());
}

static Json ProfileOf(World& world, const std::string& player) {
    auto profile = world.db.Value<std::string>("SELECT data FROM profiles WHERE player = ?", player);
    return profile ? ParseJson(*profile) : Json();
}

namespace {
// The members are initialized in the order of their declaration, and delta needs rank, isCaller
// needs player and isNew needs delta. Keep that order when adding or moving one.
struct AnsweredRank {
    std::string player;
    int rank, delta, score;
    bool isCaller, isNew;
    Json profile, publicScores;

    // Delta is positive for a climb: from place 5 to place 2 gives 5 - 2 = 3. A player counts as
    // new for 24 hours after joining, but not while he has climbed. Each construction queries the
    // profile and the scores, so build it only for rows that are sent.
    AnsweredRank(World& world, const Call& call, const Json& row)
        : player(row["player"]),
          rank(row["rank"]),
          delta(row["earlier_rank"].get<int>() - rank),
          score(row["score"]),
          isCaller(player == call.player),
          isNew(delta <= 0 && DateTime::FromText(row["joined"]) > world.Now() - 24h),
          profile(ProfileOf(world, player)),
          publicScores(PublicScoresOf(world, player)) {}

    Json InList(const std::string& bucket) const {
        return {{"player", "/players/" + player},
                {"playerProfile", profile},
                {"publicScores", publicScores},
                {"rank", rank},
                {"delta", delta},
                {"rankedScore", score},
                {"currentPlayer", isCaller},
                {"newEntry", isNew},
                {"bucket", bucket}};
    }
    Json InBoard() const {
        return {{"player", "/players/" + player},
                {"player-profile", profile},
                {"public_scores", publicScores},
                {"rank", rank},
                {"rank_delta", delta},
                {"ranked_score", score},
                {"current_player", isCaller},
                {"new_entry", isNew}};
    }
};
}

static Answer RanksAnswer(World& world, const Call& call, const Json& rows, int begin, int count,
                          const std::string& bucket = "") {
    Json scores = Json::array();
    // Begin may be negative and begin + count may pass the last row; both ends are cut off, so
    // fewer rows than asked can come back.
    for (int i = std::max(begin, 0); i < std::min<int>(begin + count, rows.size()); ++i)
        scores.push_back(AnsweredRank(world, call, rows[i]).InList(bucket));
    return {200,
            "application/vnd.vantrel.player-scores.leaderboard-rank.v6+json",
            {{"scores", scores}, {"links", World::Links({{"self", call.Url}})}}};
}

static int AskedRecords(const Call& call) { return std::clamp(call.Query<int>("records_size", 25), 1, 200); }

static Answer GetRanks(World& world, const Call& call) {
    const Leaderboard board = FindLeaderboard(world, call.parts.at("board"));
    // Without a bucket in the query, the player sees his own clan in a league of everybody, and
    // all rows where OwnBucket is empty.
    const std::string bucket = call.Query("bucket", OwnBucket(world, board, call.player));
    return RanksAnswer(world, call, RanksOf(world, board, bucket), 0, AskedRecords(call), bucket);
}

static Answer GetRanksAroundMe(World& world, const Call& call) {
    const Json rows = RanksOf(world, FindLeaderboard(world, call.parts.at("board"))), own = RowOf(rows, call.player);
    if (own.is_null()) throw Refusal{422, "the player has not joined"};
    const int count = AskedRecords(call);
    // Places count from 1 and rows from 0. With 25 records, place 20 begins at row 20 - 1 - 12 = 7
    // and has up to 12 rows on either side; place 2 begins at -11, which RanksAnswer cuts to the
    // rows 0 to 13.
    return RanksAnswer(world, call, rows, own["rank"].get<int>() - 1 - count / 2, count);
}

static Answer GetBoard(World& world, const Call& call) {
    Leaderboard board = FindLeaderboard(world, call.parts.at("board"));
    return {200,
            "application/vnd.vantrel.player-scores.leaderboard.v1+json",
            {{"start_at", board.starts.ToText()},
             {"end_at", board.ends.ToText()},
             {"score_type", board.scoreType},
             {"refresh_rate", "0"},
             {"links", World::Links({{"self", board.Path()}, {"ranks", board.Path() + "/ranks"}})}}};
}

static Answer GetBoards(World& world, const Call&) {
    Json boards = world.db.Rows("SELECT id, 'qj' AS game_code FROM boards WHERE ends > ? ORDER BY id", world.Now());
    return {200, "application/vnd.vantrel.player-scores.leaderboard-list.v1+json", {{"leaderboards", boards}}};
}

static Answer JoinBoard(World& world, const Call& call) {
    Leaderboard board = FindLeaderboard(world, call.parts.at("board"));
    // The end itself no longer belongs to the board, just as CloseEndedBoards takes a board whose
    // end is now.
    if (world.Now() >= board.ends) throw Refusal{422, "the leaderboard has ended"};
    JoinLeaderboard(world, board, call.player);
    return {204};
}

// ---- Seasons ----

LeaderboardSeason CurrentSeason(World& world) {
    constexpr Duration length = 7 * 24h;  // the year 1 began with a Monday
    // Whole division cuts the ticks down to the start of a week: 17 days after the beginning of
    // the year 1 give 17 / 7 = 2, so the season runs from day 14 to day 21.
    DateTime starts{world.Now().ticks / length.count() * length.count()};
    return {starts, starts + length};
}

Leaderboard SeasonalBoard(World& world, const std::string& kind, const std::string& region) {
    // The region becomes part of a board's id, so at most 8 characters, all letters, are let
    // through. isalpha is undefined for most negative values, hence the unsigned char.
    const bool isRegion = region.size() <= 8 && std::ranges::all_of(region, [](unsigned char c) { return isalpha(c); });
    if (!isRegion) throw Refusal{404, "no such region"};
    const LeaderboardSeason season = CurrentSeason(world);
    // The season's first day is in the id, so calls within one week mean the same board and the
    // next week gets a new one.
    return {fmt::format("{}-{}-{}", kind, region, season.Name()), "game_level", season.starts, season.ends};
}

static Answer GetSeasonalBoard(World& world, const Call& call) {
    const std::string& region = call.parts.at("region");
    const Leaderboard board = SeasonalBoard(world, "players", region);
    // Only the request that opens the board adds the regulars, and they join at its start, not
    // now. Beside ?3 the plain marks take the numbers 1 and 2, so region must stay the third
    // argument.
    if (OpenLeaderboard(world, board))
        world.db.Run(R"(INSERT INTO board_players
                        SELECT ?, player, ?, NULL, NULL FROM regulars WHERE region = ?3 OR ?3 = 'global')",
                     board.id, board.starts, region);
    std::map<std::string, std::string> links = {{"leaderboard", board.Path()}};
    Json own = RowOf(RanksOf(world, board), call.player);
    if (own.is_null())
        links["register"] = board.Path() + "/players";
    else
        own = AnsweredRank(world, call, own).InBoard();
    return {200,
            "application/vnd.vantrel.player-scores.flushing.leaderboard-rank.v1+json",
            {{"leaderboard-flush-time", board.ends.ToText()},
             {"score_type", board.scoreType},
             {"ordering", {"desc"}},
             {"links", World::Links(links)},
             {"player-rank", own}}};
}

// The statements that insert into these tables give their values by position, so a new column has
// to be added to each of them, also in Leagues.cpp.
extern const ServerFeature leaderboardsFeature = {
    .name = "leaderboards",
    .tables =
        {
            R"(CREATE TABLE player_scores (
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                type TEXT NOT NULL,
                value INTEGER NOT NULL,
                earlier INTEGER NOT NULL,
                changed TEXT NOT NULL,
                PRIMARY KEY (player, type)))",
            R"(CREATE TABLE score_clans (
                player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE,
                clan TEXT NOT NULL))",
            R"(CREATE TABLE boards (
                id TEXT PRIMARY KEY,
                score_type TEXT NOT NULL,
                starts TEXT NOT NULL,
                ends TEXT NOT NULL,
                is_closed INTEGER NOT NULL))",
            R"(CREATE TABLE board_players (
                board TEXT NOT NULL REFERENCES boards ON DELETE CASCADE,
                player TEXT NOT NULL REFERENCES players ON DELETE CASCADE,
                joined TEXT NOT NULL,
                final INTEGER,
                final_earlier INTEGER,
                PRIMARY KEY (board, player)))",
            // Who takes part in every season: the made-up players.
            R"(CREATE TABLE regulars (
                player TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE,
                region TEXT NOT NULL))",
        },
    .routes =
        {
            {"GET /player-scores/leaderboards", &GetBoards},
            {"GET /player-scores/leaderboards/flushing/{region}", &GetSeasonalBoard},
            {"GET /player-scores/leaderboards/{board}", &GetBoard},
            {"POST /player-scores/leaderboards/{board}/players", &JoinBoard},
            {"GET /player-scores/leaderboards/{board}/ranks", &GetRanks},
            {"GET /player-scores/leaderboards/{board}/ranks_around_me", &GetRanksAroundMe},
            {"GET /player-scores/{me}", &GetPlayerScores},
            {"PUT /player-scores/{me}", &PutPlayerScores},
        },
};
